namespace Vantor;

/// <summary>Shows the price that an unappraised item would have if it were authentic. Hidden if the player has no college to appraise it.</summary>
public class ItemInfoViewAuthenticPrice : ItemInfoView
{
    public Text? worthText;

    protected override void Show(RuntimeItemData item)
    {
        var canBeAppraised = item.AppraisalStatus == AppraisalStatus.UNAPPRAISED
            && RuntimePreloadScriptableData.CheckHasBuilding(BuildingType.COLLEGE) is not null;
        worthText?.Object.Parent!.SetActive(canBeAppraised);
        if (canBeAppraised)
            worthText?.Content = TextFormat.Fill(StringTables.Get(Texts.College, "worth_if_real"),
                HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)
                    + HelperConvertAndFormat.FormatNumber(HelperCore.CalcPriceItem(item.itemConfig, item.state, AppraisalStatus.AUTHENTIC)));
    }
}
