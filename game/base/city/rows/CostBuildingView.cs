namespace Vantor.UI;

/// <summary>A row that shows what a building costs in one currency. If the player lacks money, a button leads to the building where it can be earned.</summary>
public class CostBuildingView : Component
{
    /// <summary>The currency that this row shows. It ignores all others.</summary>
    public CurrencyType currencyType;
    public Text costText = null!;
    public Image hasCostImageIcon = null!;
    public Colour hasCurrencyColor, notHasCurrencyColor;
    public Picture? hasCurrencyIcon, notHasCurrencyIcon;
    public Button? goButton;

    /// <summary>
    /// A text that says where the player gets more of the row's currency, or at which level. Shown if the player has too little and can't earn this currency in
    /// a building yet.
    /// </summary>
    public Text currencySourceText = null!;

    public bool CheckCostType(CostData cost) => cost.currencySubType == currencyType && cost.price > 0;

    /// <summary>Shows a cost in this row. Does nothing if the cost is in another currency than the row's.</summary>
    public void FillCostView(CostData cost, bool showCurrentAmount, bool canShowGoButton)
    {
        if (!CheckCostType(cost))
            return;

        ShowCostView(true);
        var owned = GetCurrentValue(cost);
        var isEnough = owned >= cost.price;
        hasCostImageIcon.Object.SetActive(showCurrentAmount);
        hasCostImageIcon.Picture = isEnough ? hasCurrencyIcon : notHasCurrencyIcon;
        costText.Content = showCurrentAmount && cost.currencyType != EnumType.CURRENCY
            ? $"{HelperConvertAndFormat.FormatNumber(owned)}/{HelperConvertAndFormat.FormatNumber(cost.price)}"
            : HelperConvertAndFormat.FormatNumber(cost.price);
        costText.Style = costText.Style with { Colour = !showCurrentAmount || isEnough ? hasCurrencyColor : notHasCurrencyColor };
        var isEarned = HelperCity.IsBuildingAvailable(GetEarningBuilding(currencyType));
        goButton?.Object.SetActive(canShowGoButton && !isEnough && BuildingDetailRowFactory.CanLeavePage && isEarned);
        currencySourceText.Content = showCurrentAmount && canShowGoButton && !isEnough && !isEarned ? GetSourceText() : "";
        currencySourceText.Object.SetActive(currencySourceText.Content.Length > 0);
    }

    /// <summary>
    /// Returns a text that says where the player gets more of the currency: at the flea market, if one of its stalls sells it. Otherwise, the text contains the
    /// next player level that brings more, as a reward or by unlocking a building where the currency can be earned.
    /// </summary>
    string GetSourceText()
    {
        if (IsSoldAtFleaMarket())
            return StringTables.Get(TextTables.Common, "more_at_flea_market");

        var level = GameData.PlayerStatus.level;
        var rewardLevel = GameData.Get<SettingsPlayerLevelScriptable>().Data.levelReward
            .Where(reward => reward.level > level && Array.Exists(reward.rewardsData, item => item.rewardSubType == currencyType))
            .Select(static reward => reward.level).DefaultIfEmpty(int.MaxValue).Min();
        var earningBuilding = GameData.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(GetEarningBuilding(currencyType))?.Data;
        var openingLevel = earningBuilding?.GetRequiredLevelForUnlock() ?? int.MaxValue;
        return openingLevel < rewardLevel
            ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "more_from_house"), openingLevel, earningBuilding!.GetBuildingLocalizedName())
            : rewardLevel < int.MaxValue ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "more_with_level"), rewardLevel) : "";
    }

    bool IsSoldAtFleaMarket() =>
        GameData.FindFinishedBuilding(BuildingType.FLEAMARKET) is { } market
        && GameData.Get<SettingsFleaMarketScriptable>().Data.SellsMaterial(currencyType, GameData.Get<DatabaseBuildingsScriptable>()
            .GetBuildingPathByBuildingType(BuildingType.FLEAMARKET)!.Data.GetMaxSlotCount(market.level, market.minorLevel, BenefitType.TENTS));

    static int GetCurrentValue(CostData cost) =>
        GameData.Wallet.GetAmountCost(cost.currencyType, cost.currencySubType);

    static BuildingType GetEarningBuilding(CurrencyType currency) => currency switch
    {
        CurrencyType.SC => BuildingType.PAWNSHOP,
        CurrencyType.TOOL or CurrencyType.BRICK => BuildingType.DISMANTLE,
        _ => BuildingType.NONE,
    };

    public void GoToBuilding() =>
        BuildingDetailRowFactory.ClosePopupAndRun(() => HelperCity.GoToBuilding(GetEarningBuilding(currencyType),
            FrameType.NONE, enterBuildingDirectly: true));

    public void ShowCostView(bool show) => Object.SetActive(show);

    public void ResetCostView() => ShowCostView(false);
}
