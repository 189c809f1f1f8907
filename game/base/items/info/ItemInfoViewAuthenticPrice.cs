namespace Vantor;

/// <summary>Shows what an unappraised item would be worth if it is authentic, if the player has a college that can appraise it.</summary>
public class ItemInfoViewAuthenticPrice : ItemInfoView
{
    public Text? worthText;

    protected override void Show(RuntimeItemData item)
    {
        var isOpen = item.AppraisalStatus == AppraisalStatus.UNAPPRAISED && RuntimePreloadScriptableData.CheckHasBuilding(BuildingType.COLLEGE) is not null;
        worthText?.Object.Parent!.SetActive(isOpen);
        if (isOpen)
            worthText?.Content = TextFormat.Fill(StringTables.Get(Texts.College, "worth_if_real"),
                HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)
                    + HelperConvertAndFormat.FormatNumber(HelperCore.CalcPriceItem(item.itemConfig, item.state, AppraisalStatus.AUTHENTIC)));
    }
}
