#include "ui/localization/text_localize_component.h"

#include "core/logging/logger.h"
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

// `onlyInBookLocale` may be set on a parent, and the parents are known only now.
void TextLocalizeComponent::OnCreated() {
    if (!textId.empty() && IsForBook()) Localize();
}

void TextLocalizeComponent::SetTextId(std::string key, std::vector<std::string> values) {
    textId = std::move(key);
    parameters = std::move(values);
    if (Text* const label = Label()) lastText = label->GetText();
    Localize();
    if (!languageConnection.IsConnected())
        languageConnection = Localization::Get().Localized.Connect(this, &TextLocalizeComponent::Localize);
}

void TextLocalizeComponent::Localize() {
    Text* const label = Label();
    if (!label) return Logger::LogError(*this, "There is no label for {}", textId);
    if (label->GetText() != lastText) return;
    const std::string text =
        IsForBook() ? Localization::TranslateForBook(textId, parameters) : Localization::Translate(textId, parameters);
    if (text.empty()) return;
    label->SetText(text);
    lastText = text;
}

namespace {

// Sets the font size by language: { { "German", 40 }, { "Portuguese", 42 } }. The first row whose text is part of the
// language's name applies.
class FontSizeByLanguage : public Component {
  public:
    explicit FontSizeByLanguage(const boost::json::value& settings) : sizes(settings.as_array()) {}

  private:
    void OnCreated() override {
        defaultSize = Label().Style().size;
        Apply();
        Localization::Get().Localized.Connect(this, &FontSizeByLanguage::Apply);
    }
    void Apply() {
        float size = defaultSize;
        for (auto row = sizes.rbegin(); row != sizes.rend(); ++row)
            if (Localization::Current().name.find(Attribute::Text(row->at(0))) != std::string_view::npos)
                size = Attribute::Number(row->at(1));
        Label().ChangeStyle().size = size;
    }
    Text& Label() const { return dynamic_cast<Text&>(Object()); }

    const boost::json::array sizes;
    float defaultSize = 0;
};

}  // namespace

void RegisterTextAttributes() {
    RegisterAttribute("textKey", [](Node& node, const boost::json::value& key) {
        node.Add<TextLocalizeComponent>().SetTextId(Attribute::Text(key));
    });
    RegisterDataAttribute("onlyInBookLocale");
    RegisterAttribute<FontSizeByLanguage>("sizeByLanguage");
}

}  // namespace Quenvel
