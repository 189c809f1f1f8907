namespace Vantor;

/// <summary>
/// Shows the price that an unappraised item would have if it were authentic. Hidden if the player has no college, the building where items are appraised.
/// </summary>
public class PriceIfAuthenticView : ItemInfoView
{
    public Text? priceIfAuthenticText;

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        if (priceIfAuthenticText is null)
            return;

        var hasCollege = GameData.FindFinishedBuilding(BuildingType.COLLEGE) is not null;
        var canBeAppraised = hasCollege && item.AppraisalStatus == AppraisalStatus.UNAPPRAISED;
        var label = priceIfAuthenticText.Object.Parent;
        label?.SetActive(canBeAppraised);
        if (!canBeAppraised)
            return;

        var price = HelperCore.CalcPriceItem(item.itemConfig, item.state, AppraisalStatus.AUTHENTIC);
        var priceWithIcon = HelperConvertAndFormat.GetTextIcon(CurrencyType.SC) + HelperConvertAndFormat.FormatNumber(price);
        priceIfAuthenticText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.College, "worth_if_real"), priceWithIcon);
    }
}
