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

    /// <summary>Returns whether this row can show the cost.</summary>
    public bool CheckCostType(CostData cost) => cost.currencySubType == currencyType && cost.price > 0;

    /// <summary>Shows a cost in this row. Does nothing if the cost is in another currency than the row's.</summary>
    /// <param name="showCurrentAmount">Whether to show if the player has enough of the currency. If not, the row contains no text besides the price.</param>
    /// <param name="canShowGoButton">Whether to show where the player can get more of the currency.</param>
    public void FillCostView(CostData cost, bool showCurrentAmount, bool canShowGoButton)
    {
        var isForThisRow = CheckCostType(cost);
        if (!isForThisRow)
            return;

        ShowCostView(true);
        var ownAmount = GetCurrentValue(cost);
        ShowPrice(cost, ownAmount, showCurrentAmount);

        var hasEnough = ownAmount >= cost.price;
        hasCostImageIcon.Object.SetActive(showCurrentAmount);
        hasCostImageIcon.Picture = hasEnough ? hasCurrencyIcon : notHasCurrencyIcon;

        if (canShowGoButton && !hasEnough)
            ShowWhereToGetMore(canShowText: showCurrentAmount);
        else
            HideWhereToGetMore();
    }

    /// <summary>Shows a button that leads to the building where the player earns the currency. While that building is locked, shows a text instead.</summary>
    void ShowWhereToGetMore(bool canShowText)
    {
        var isBuildingUnlocked = HelperCity.IsBuildingAvailable(GetEarningBuilding(currencyType));
        goButton?.Object.SetActive(isBuildingUnlocked && BuildingDetailRowFactory.CanLeavePage);
        ShowSourceText(!isBuildingUnlocked && canShowText);
    }

    void HideWhereToGetMore()
    {
        goButton?.Object.SetActive(false);
        ShowSourceText(false);
    }

    void ShowSourceText(bool isShown)
    {
        var text = isShown ? GetSourceText() : "";
        currencySourceText.Content = text;
        currencySourceText.Object.SetActive(text.Length > 0);
    }

    /// <summary>Shows the price. It is red if the player has too little of the currency.</summary>
    /// <param name="showCurrentAmount">False shows the price as if the player had enough.</param>
    void ShowPrice(CostData cost, int ownAmount, bool showCurrentAmount)
    {
        // for materials, "2/5" means that the player has two of the five that are needed
        var isMaterial = cost.currencyType != EnumType.CURRENCY;
        var price = HelperConvertAndFormat.FormatNumber(cost.price);
        if (isMaterial && showCurrentAmount)
            price = $"{HelperConvertAndFormat.FormatNumber(ownAmount)}/{price}";
        costText.Content = price;

        var isMarkedAsMissing = showCurrentAmount && ownAmount < cost.price;
        costText.Style = costText.Style with { Colour = isMarkedAsMissing ? notHasCurrencyColor : hasCurrencyColor };
    }

    /// <summary>Returns a text that says how the player gets more of the currency: at the flea market, or by reaching a higher player level.</summary>
    string GetSourceText()
    {
        if (IsSoldAtFleaMarket())
            return StringTables.Get(TextTables.Common, "more_at_flea_market");

        // a higher level can bring the currency as a reward, or unlock the building where it is earned. Name the level that comes first
        const int noLevel = int.MaxValue;
        var rewardLevel = FindNextLevelWithReward() ?? noLevel;
        var earningBuilding = GameData.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(GetEarningBuilding(currencyType))?.Data;
        var unlockLevel = earningBuilding?.GetRequiredLevelForUnlock() ?? noLevel;
        if (unlockLevel < rewardLevel)
        {
            var buildingName = earningBuilding!.GetBuildingLocalizedName();
            return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "more_from_house"), unlockLevel, buildingName);
        }

        if (rewardLevel == noLevel)
            return "";

        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "more_with_level"), rewardLevel);
    }

    /// <summary>Returns the next player level that is rewarded with the row's currency, or null if there is none.</summary>
    int? FindNextLevelWithReward()
    {
        var playerLevel = GameData.PlayerStatus.level;
        return GameData.Get<SettingsPlayerLevelScriptable>().Data.levelReward
            .Where(levelReward => levelReward.level > playerLevel
                && Array.Exists(levelReward.rewardsData, reward => reward.rewardSubType == currencyType))
            .Min(static levelReward => (int?)levelReward.level);
    }

    /// <summary>Returns whether the player has a flea market, and one of its open stalls sells the row's currency.</summary>
    bool IsSoldAtFleaMarket()
    {
        var fleaMarket = GameData.FindFinishedBuilding(BuildingType.FLEAMARKET);
        if (fleaMarket is null)
            return false;

        // the settings call the stalls tents
        var path = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.FLEAMARKET)!.Data;
        var stallCount = path.GetMaxSlotCount(fleaMarket.level, fleaMarket.minorLevel, BenefitType.TENTS);
        return GameData.Get<SettingsFleaMarketScriptable>().Data.SellsMaterial(currencyType, stallCount);
    }

    static int GetCurrentValue(CostData cost) => GameData.Wallet.GetAmountCost(cost.currencyType, cost.currencySubType);

    /// <summary>Returns the type of building in which the player earns this currency; NONE if there is none.</summary>
    static BuildingType GetEarningBuilding(CurrencyType currency) => currency switch
    {
        CurrencyType.SC => BuildingType.PAWNSHOP,
        CurrencyType.TOOL or CurrencyType.BRICK => BuildingType.DISMANTLE,
        _ => BuildingType.NONE,
    };

    /// <summary>Closes the popup that contains the row, and takes the player to the building where the currency can be earned.</summary>
    public void GoToBuilding() => BuildingDetailRowFactory.ClosePopupAndRun(
        () => HelperCity.GoToBuilding(GetEarningBuilding(currencyType), enterBuildingDirectly: true));

    public void ShowCostView(bool show) => Object.SetActive(show);

    public void ResetCostView() => ShowCostView(false);
}
