using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Row for one building's income. It has a button to collect the income or, if nothing can be collected yet, a button to go to the building.</summary>
public partial class CityIncomeCell : FancyScrollRectCell<CityIncomeData, IncomeCellsSharedData>, IPooled
{
    const string COLLECT_FORMAT = "{0}\n{1}", COLLECT_KEY = "collect",
        STATUE_MAINTENANCE_KEY = "tag_square_need_maintenance", BUILDING_MAINTENANCE_KEY = "tag_rent_house_need_maintenance";

    public Text nameText = null!, collectPerMinuteText = null!, currentAmountText = null!, maintenanceText = null!;
    public TimerUI timerToCollect = null!;
    public SceneObject goButton = null!, maintenanceGroup = null!;
    public ButtonUI collectButton = null!;

    /// <summary>Objects that are shown while the building can't hold more income.</summary>
    public SceneObject[] maximumObjects = [];
    public BuildingLevelElement currentLevelElement = null!;
    public Image statueIcon = null!;

    CityIncomeData income = null!;
    AddressableAsset<Picture>? loadedStatue;
    (string Id, StatuesLevel Level) shownStatue;

    public override void UpdateContent(CityIncomeData income)
    {
        this.income = income;
        ShowBuilding();
        // the settings are only needed for the income of a statue
        var statueSettings = GameData.Get<SettingsSquareStatueScriptable>().Data;
        ShowAmounts(income.GetIncomeTexts(statueSettings));

        var canCollect = income.CanCollect();
        collectButton.Object.SetActive(canCollect);
        goButton.SetActive(!canCollect);
        ShowDamage();
    }

    /// <summary>Shows that the building must be repaired, if it is damaged.</summary>
    void ShowDamage()
    {
        var isDamaged = income.buildingSaveData.cityBuildingStatus == BuildingStatus.MAINTENANCE;
        maintenanceGroup.SetActive(isDamaged);
        if (isDamaged)
        {
            var damageKey = income.isStatue ? STATUE_MAINTENANCE_KEY : BUILDING_MAINTENANCE_KEY;
            maintenanceText.Content = StringTables.Get(TextTables.VisitAndMaintenance, damageKey);
        }
    }

    /// <summary>Shows the building's name and level or, for the income of a statue, the statue's name and picture.</summary>
    void ShowBuilding()
    {
        var level = income.buildingSaveData.GetBuildingData();
        var statue = income.squareStatueSaveData;
        currentLevelElement.Show(statue is null ? level : null);
        statueIcon.Object.SetActive(statue is not null);

        if (statue is null)
            nameText.Content = level?.GetBuildingLocalizedName() ?? "";
        else
        {
            nameText.Content = statue.GetBuildingLocalizedName();
            ShowStatue(statue).Forget();
        }
    }

    /// <summary>Loads and shows the picture of a statue. Does nothing if the row already shows it.</summary>
    async Task ShowStatue(SquareStatueSaveData statue)
    {
        var requestedStatue = (statue.statueConfigId, statue.GetStatueLevel());
        if (requestedStatue == shownStatue)
            return;

        ReleaseStatue();
        shownStatue = requestedStatue;

        var kind = statue.settingsStatueBuildingScriptable?.Data.statueType ?? default;
        // isBase: true would show only the statue's pedestal
        var icon = await HelperCity.LoadStatueIcon(statue.statueConfigId, statueIcon, statue.GetStatueLevel(), kind, isBase: false);
        // while the picture was being loaded, the row may have been filled with another statue
        if (IsDestroyed || requestedStatue != shownStatue)
            icon.Dispose();
        else
            loadedStatue = icon;
    }

    void ReleaseStatue()
    {
        loadedStatue = HelperCity.ReleaseIcon(loadedStatue);
        shownStatue = default;
    }

    /// <summary>Shows how much the income has grown, and either the time until it can be collected or that it is full.</summary>
    /// <param name="details">The amounts and times of the income; null if the building has none.</param>
    void ShowAmounts(IncomeTexts? details)
    {
        currentAmountText.Content = details?.currentAmount ?? "";
        // an income of less than one per minute is left out, because it would be shown as 0
        collectPerMinuteText.Content = details is { incomePerMinAmount: > 0 } ? details.collectPerMinute : "";
        ShowRemainingTime(details);

        var isFull = details?.isAtCap == true;
        foreach (var fullLabel in maximumObjects)
            fullLabel.SetActive(isFull);

        if (details is not null)
            collectButton.SetText(GetCollectButtonText(details.incomeType));
    }

    /// <summary>Returns the icon of the income's currency, and below it the word "collect".</summary>
    static string GetCollectButtonText(CurrencyType currency) =>
        string.Format(COLLECT_FORMAT, HelperConvertAndFormat.GetTextIcon(currency), StringTables.Get(TextTables.Common, COLLECT_KEY));

    /// <summary>Shows the time until the income can be collected. The timer is hidden if the player doesn't have to wait.</summary>
    void ShowRemainingTime(IncomeTexts? details)
    {
        var waitDuration = details?.timeToCollect ?? TimeSpan.Zero;
        var waitEnd = details?.collectEndDateTime;
        var isWaiting = waitDuration > TimeSpan.Zero && waitEnd > GameTimeController.GetServerCurrentTime();
        timerToCollect.Object.SetActive(isWaiting);

        // updates the whole list when the time is over
        if (isWaiting)
            timerToCollect.SetTimer(waitEnd, callback: Context.IncomeMenu.Fill, totalTime: waitDuration);
    }

    public void OnCollectButton()
    {
        var view = GameData.City.GetBuildingViewByPlayerBuildingId(income.buildingSaveData.playerBuildingId);
        // doingPreCollect is true while the server hasn't answered yet
        if (view is { doingPreCollect: false })
            CollectIncome(view, Context.IncomeMenu).Forget();
    }

    /// <summary>Collects the income behind a loading screen, and then updates the list.</summary>
    static async Task CollectIncome(BuildingView view, CityIncomeMenu menu)
    {
        HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        try
        {
            // begins to wait before collecting, so that the event is not missed
            var collected = HelperCore.WaitEvent<OnPostCollectBuilding>();
            view.DoCollect();
            await collected;
        }
        finally
        {
            if (World.IsRunning)
                HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
        }

        menu.Fill();
    }

    public void GoToBuilding() => HelperCity.GoToBuildingFromList(income.buildingSaveData.playerBuildingId).Forget();

    public void OnTakenFromPool() { }

    public void OnReturnedToPool()
    {
        ReleaseStatue();
        timerToCollect.StopTimer();
    }

    protected override void OnDestroyed() => ReleaseStatue();
}
