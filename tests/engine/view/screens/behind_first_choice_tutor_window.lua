-- Whoever comes to the first choice has nothing yet.
return (Layout "samples").fill(Layout "choice", { diamonds = "0" })
