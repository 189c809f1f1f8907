namespace Vantor;

/// <summary>Shows a requirement of an auction in one line.</summary>
public class RequirementAuctionView : Component
{
    public Text text = null!;

    public static RequirementAuctionView Build(SceneObject parent)
    {
        var line = parent.Text("", Theme.Heading with { Size = 20, Align = TextAlign.Centre });
        return line.Object.Add<RequirementAuctionView>(view => view.text = line);
    }

    public void Fill(RequirementData requirement)
    {
        switch (requirement.requirementType)
        {
            case EnumType.STATUS:
                text.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.EXPERIENCE) + Say("level_requirement", requirement.value);
                break;
            case EnumType.CURRENCY:
                text.Content = Say("currency_requirement",
                    (Enum.TryParse<EnumIcons>(requirement.requirementSubType.ToString(), out var icon) ? HelperConvertAndFormat.GetTextIcon(icon) : "")
                        + requirement.value);
                break;
        }

        static string Say(string key, string value) => TextFormat.Fill(StringTables.Get(Texts.Auction, key), value);
    }
}
