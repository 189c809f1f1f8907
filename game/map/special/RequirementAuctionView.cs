namespace Vantor;

/// <summary>Shows one requirement of an auction as a line of text, for example the player level.</summary>
public class RequirementAuctionView : Component
{
    public Text text = null!;

    public static RequirementAuctionView Build(SceneObject parent)
    {
        var line = parent.AddEmptyText(Theme.Heading with { FontSize = 20, Align = TextAlign.Centre });
        return line.Object.Add<RequirementAuctionView>(view => view.text = line);
    }

    public void Fill(RequirementData requirement)
    {
        switch (requirement.requirementType)
        {
            // a player level
            case EnumType.STATUS:
                text.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.EXPERIENCE) + GetText("level_requirement", requirement.value);
                break;
            // an amount of a currency
            case EnumType.CURRENCY:
                text.Content = GetText("currency_requirement", GetCurrencyIcon(requirement) + requirement.value);
                break;
        }
    }

    /// <summary>Returns the icon of the required currency for use in a text. It is empty if the currency has no icon.</summary>
    static string GetCurrencyIcon(RequirementData requirement)
    {
        var hasIcon = Enum.TryParse<EnumIcons>(requirement.requirementSubType.ToString(), out var icon);
        return hasIcon ? HelperConvertAndFormat.GetTextIcon(icon) : "";
    }

    static string GetText(string key, string value) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, key), value);
}
