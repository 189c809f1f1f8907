namespace Vantor.UI;

/// <summary>List of all incomes in the city, with buttons that collect all of them at once. The list is updated while the incomes grow.</summary>
public partial class CityIncomeMenu : Component
{
    const string MULTIPLIER_FORMAT = "{0}\n×{1}", AD_LOCATION = "IncomeMenu~CollectAll", COLLECT_ALL_KEY = "collect_all", COLLECT_KEY = "collect";

    /// <summary>Added to the sort score of buildings that pay coins, so that they come before all statues.</summary>
    const int CoinSortOffset = 10000;

    public CityIncomeScrollView scrollView = null!;
    public ButtonUI normalButton = null!;
    public CostButtonUI hcButton = null!;
    public AdButton adButton = null!;

    /// <summary>Amounts above the three buttons that collect everything: free, for gems and for an ad.</summary>
    public IncomeTooltip[] incomeTooltips = [];

    List<CityIncomeData> incomesData = [];
    CollectableIncome shownIncome;

    /// <summary>The coins that were shown when the last ad started. They decide the ad's bonus, even if more income arrives during the ad.</summary>
    int coinsBeforeAd;
    long lastUpdateSecond;
    readonly SingleTaskRunner collecting = new();
    readonly Listeners listeners = new();

    static SettingsSquareStatueData StatueSquareSettings => GameData.Get<SettingsSquareStatueScriptable>().Data;

    CollectableIncome CurrentIncome => CollectableIncome.CalculateTotal(incomesData, StatueSquareSettings, GameTimeController.GetServerCurrentTime());

    protected override void OnCreated() => listeners
        // an income can also arrive after its request has failed, if only the server's response was lost
        .Add<OnPlayerDataChanged>(_ => Fill())
        .Add<OnShowAdStart>(_ => coinsBeforeAd = shownIncome.Coins);

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        // without income, the page shows no buttons that fade out
        collectButtons.SetActive(false);
        Fill();
        scrollView.ResetScroll();
    }

    /// <summary>Updates the whole list, if the page is open.</summary>
    public void Fill()
    {
        if (IsDestroyed || !page.isPageEnabled)
            return;

        incomesData = [.. GameData.PlayerCity.GetBuildingsIncomeData().OrderByDescending(GetSortScore)];
        scrollView.UpdateData(this, incomesData);
        hint.ShowHintBelowRows(incomesData.Count, CityIncomeCell.CellHeight + Theme.SpacingS);
        UpdateCollectAll();
    }

    /// <summary>Shows when the next income is due. Hides the row if no income is growing.</summary>
    void ShowNextIncome()
    {
        // times in the past belong to damaged buildings, whose income can't be collected
        var now = GameTimeController.GetServerCurrentTime();
        var futureTimes = incomesData.Select(GetReadyTime).Where(time => time > now);
        var nextTime = futureTimes.Min();
        nextIncomeRow.SetActive(nextTime is not null);
        if (nextTime is null)
            return;

        var remainingTime = HelperConvertAndFormat.TimeSpanToTimeText(nextTime - now)!;
        nextIncomeText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.City, "incomes_next"), remainingTime);
    }

    /// <summary>Returns when an income can be collected.</summary>
    static DateTime? GetReadyTime(CityIncomeData income) => income.GetIncomeTexts(StatueSquareSettings)?.collectEndDateTime;

    /// <summary>Returns the value by which incomes are sorted, the highest first.</summary>
    static int GetSortScore(CityIncomeData income)
    {
        var texts = income.GetIncomeTexts(StatueSquareSettings);
        if (texts is null)
            return 0;

        return texts.incomeType == CurrencyType.SC ? texts.incomePerMinAmount + CoinSortOffset : texts.incomePerMinAmount;
    }

    /// <summary>Updates the amounts once per second while the page is open.</summary>
    protected override void OnStep()
    {
        var second = (long)World.Time.UnscaledSeconds;
        if (!page.isPageEnabled || second == lastUpdateSecond)
            return;

        lastUpdateSecond = second;
        if (!shownIncome.HasIncome && !collectButtons.IsActiveSelf)
            ShowNextIncome();
        var hasIncomeChanged = CurrentIncome != shownIncome;
        if (hasIncomeChanged)
        {
            scrollView.Refresh();
            UpdateCollectAll();
        }
    }

    // --- collecting everything

    /// <summary>Shows the buttons that collect everything or, if there is nothing to collect, when the next income is due.</summary>
    void UpdateCollectAll()
    {
        shownIncome = CurrentIncome;
        if (shownIncome.HasIncome)
        {
            ShowCollectButtons();
            nextIncomeRow.SetActive(false);
            FillCollectButtons();
        }
        else if (collectButtons.IsActiveSelf)
            FadeOutCollectButtons();
        else
            ShowNextIncome();
    }

    void ShowCollectButtons()
    {
        World.Tweens.Kill(collectButtonGroup);
        collectButtonGroup.Alpha = 1;
        collectButtonGroup.IsInteractable = true;
        collectButtons.SetActive(true);
    }

    /// <summary>Replaces the buttons by the time of the next income.</summary>
    void FadeOutCollectButtons()
    {
        const float fadeSeconds = 0.15f;
        var isAlreadyFading = !collectButtonGroup.IsInteractable;
        if (isAlreadyFading)
            return;

        collectButtonGroup.IsInteractable = false;
        collectButtonGroup.TweenAlpha(0, fadeSeconds).OnEnd = () =>
        {
            collectButtons.SetActive(false);
            FadeInNextIncome();
        };
    }

    void FadeInNextIncome()
    {
        // until then, the amounts of the collected rewards are in this place
        const float delaySeconds = 0.45f, fadeSeconds = 0.2f;
        ShowNextIncome();
        nextIncomeGroup.Alpha = 0;
        nextIncomeGroup.TweenAlpha(1, fadeSeconds, delay: delaySeconds);
    }

    /// <summary>Fills the three buttons that collect everything, and shows above each how much the player gets. Gems and ads multiply the income.</summary>
    void FillCollectButtons()
    {
        // from left to right: the free button, the one for gems and the one for an ad
        var bonus = GameData.EconomySettings.GetCollectAllRange(shownIncome.Coins)!;
        float[] multipliers = [1, bonus.hcMultiplier, bonus.adMultiplier];
        foreach (var (amounts, multiplier) in incomeTooltips.Zip(multipliers))
            amounts.Fill(shownIncome.NetWorth, shownIncome.Coins, multiplier);

        var gemPrice = Currencies.CreateCost(CurrencyType.HC, bonus.hcPrice);
        normalButton.SetText(StringTables.Get(TextTables.Common, COLLECT_ALL_KEY));
        hcButton.FillCheckCostButton(CollectAllHC, GetButtonText(bonus.hcMultiplier), gemPrice);
        adButton.FillAdButton(_ => CollectAllAd(), AD_LOCATION, GetButtonText(bonus.adMultiplier));

        // hides the button and its amount if no ad is available. The other buttons then use their space
        var adColumn = adButton.Object.Parent!;
        adColumn.SetActive(adButton.IsAdActive());
    }

    static string GetButtonText(float multiplier) => string.Format(MULTIPLIER_FORMAT, StringTables.Get(TextTables.Common, COLLECT_KEY), multiplier);

    public void CollectAllNormal() => CollectAll(useAd: false, useHC: false).Forget();

    public void CollectAllHC() => CollectAll(useAd: false, useHC: true).Forget();

    public void CollectAllAd() => CollectAll(useAd: true, useHC: false).Forget();

    Task CollectAll(bool useAd, bool useHC) => collecting.RunUnlessBusy(async () =>
    {
        var previousTimestamps = incomesData.ToDictionary(static income => income.buildingSaveData.playerBuildingId,
            static income => GetCollectTimestamp(income.buildingSaveData));

        LetRewardsStartAtButton(useAd, useHC);
        var result = await GameData.PlayerCity.RequestPostCollectAllBuildings(useAd, useHC, GetCoinsForBonus(useAd, useHC));
        if (result.TryGetResponse(out var response))
            ShowCollectedIncome(response.playerCity, previousTimestamps);
        Fill();
    });

    /// <summary>Lets the collected rewards appear, with their amounts, in the place of the button that the player has pressed.</summary>
    void LetRewardsStartAtButton(bool useAd, bool useHC)
    {
        Component button = normalButton;
        if (useAd)
            button = adButton;
        else if (useHC)
            button = hcButton;
        Send(new TriggerNextRewardScreenPosition(button.Rect.WorldBounds.Centre));
    }

    /// <summary>Returns the coins that the player has seen and that the bonus for gems or an ad multiplies; null without a bonus.</summary>
    int? GetCoinsForBonus(bool useAd, bool useHC)
    {
        if (useAd)
            return coinsBeforeAd;
        return useHC ? shownIncome.Coins : null;
    }

    /// <summary>Returns the time stamp that changes when a building's income is collected.</summary>
    static DateTime? GetCollectTimestamp(BuildingSaveData building) =>
        building.buildingType == BuildingType.STATUE_SQUARE ? building.endDateTime : building.collectDataStartTime;

    /// <summary>Updates the buildings whose income was collected, and the signs above them.</summary>
    /// <param name="previousTimestamps">Time stamps before the collection, by the id of the building. Collecting an income changes its time stamp.</param>
    static void ShowCollectedIncome(PlayerCityData city, Dictionary<string, DateTime?> previousTimestamps)
    {
        foreach (var building in city.buildingsData)
        {
            var isListed = previousTimestamps.TryGetValue(building.playerBuildingId, out var previousTimestamp);
            var isCollected = isListed && previousTimestamp != GetCollectTimestamp(building);
            if (isCollected)
                GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId)?.ApplyCityIncome(building, city);
        }
    }
}
