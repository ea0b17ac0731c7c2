#include "ui/localization/text_localize_component.h"

#include "engine/view/attributes.h"
#include "ui/localization/localization.h"

namespace Quenvel {

Text* TextLocalizeComponent::Label() const {
    Node& node = static_cast<Node&>(Object());
    Text* const self = dynamic_cast<Text*>(&node);
    return self ? self : node.FirstOf<Text>();
}

bool TextLocalizeComponent::IsForBook() const {
    for (const Node* node = &static_cast<Node&>(Object()); node; node = node->ParentNode())
        if (node->Part() && node->Part()->attributes.contains("onlyInBookLocale")) return true;
    return false;
}

// Only now it is known what it stands in.
void TextLocalizeComponent::OnCreated() {
    if (!textId.empty() && IsForBook()) Localize();
}

void TextLocalizeComponent::SetTextId(std::string key, std::vector<std::string> values) {
    textId = std::move(key);
    parameters = std::move(values);
    if (Text* const label = Label()) written = label->GetText();
    Localize();
    if (!following.IsConnected())
        following = Localization::Get().Localized.Connect(this, &TextLocalizeComponent::Localize);
}

void TextLocalizeComponent::Localize() {
    Text* const label = Label();
    if (!label || label->GetText() != written) return;
    const std::string text =
        IsForBook() ? Localization::TranslateForBook(textId, parameters) : Localization::Translate(textId, parameters);
    if (text.empty()) return;
    label->SetText(text);
    written = text;
}

namespace {

// { { "German", 40 }, { "Portuguese", 42 } }: the first that the language's name contains.
class FontSizeByLanguage : public Component {
  public:
    explicit FontSizeByLanguage(const boost::json::value& settings) : sizes(settings.as_array()) {}

  private:
    void OnCreated() override {
        usual = Label().Style().size;
        Apply();
        Localization::Get().Localized.Connect(this, &FontSizeByLanguage::Apply);
    }
    void Apply() {
        float size = usual;
        for (auto row = sizes.rbegin(); row != sizes.rend(); ++row)
            if (Localization::Current().name.find(Attribute::Text(row->at(0))) != std::string_view::npos)
                size = Attribute::Number(row->at(1));
        Label().ChangeStyle().size = size;
    }
    Text& Label() const { return dynamic_cast<Text&>(Object()); }

    const boost::json::array sizes;
    float usual = 0;
};

}  // namespace

void RegisterTextAttributes() {
    RegisterAttribute("textKey", [](Node& node, const boost::json::value& key) {
        node.Add<TextLocalizeComponent>().SetTextId(Attribute::Text(key));
    });
    RegisterWord("onlyInBookLocale");
    RegisterAttribute<FontSizeByLanguage>("sizeByLanguage");
}

}  // namespace Quenvel
