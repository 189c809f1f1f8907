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
        var building = income.buildingSaveData;
        ShowBuilding();
        ShowAmounts(income.GetIncomeTexts(GameData.Get<SettingsSquareStatueScriptable>().Data));
        var canCollect = income.CanCollect();
        collectButton.Object.SetActive(canCollect);
        goButton.SetActive(!canCollect);
        maintenanceGroup.SetActive(building.cityBuildingStatus == BuildingStatus.MAINTENANCE);
        if (maintenanceGroup.IsActiveSelf)
            maintenanceText.Content = StringTables.Get(TextTables.VisitAndMaintenance, income.isStatue ? STATUE_MAINTENANCE_KEY : BUILDING_MAINTENANCE_KEY);
    }

    void ShowBuilding()
    {
        var level = income.buildingSaveData.GetBuildingData();
        currentLevelElement.Show(income.isStatue ? null : level);
        statueIcon.Object.SetActive(income.isStatue);
        if (income.squareStatueSaveData is not { } statue)
        {
            nameText.Content = level?.GetBuildingLocalizedName() ?? "";
            return;
        }

        nameText.Content = statue.GetBuildingLocalizedName();
        ShowStatue(statue).Forget();
    }

    async Task ShowStatue(SquareStatueSaveData statue)
    {
        var requestedStatue = (statue.statueConfigId, statue.GetStatueLevel());
        if (requestedStatue == shownStatue)
            return;

        ReleaseStatue();
        shownStatue = requestedStatue;
        var kind = statue.settingsStatueBuildingScriptable?.Data.statueType ?? default;
        var icon = await HelperCity.LoadStatueIcon(statue.statueConfigId, statueIcon, statue.GetStatueLevel(), kind, isBase: false);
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

    void ShowAmounts(IncomeTexts? texts)
    {
        currentAmountText.Content = texts?.currentAmount ?? "";
        // an income of less than one per minute is left out, because it would be shown as 0
        collectPerMinuteText.Content = texts is { incomePerMinAmount: > 0 } ? texts.collectPerMinute : "";
        var isWaiting = texts is not null && texts.timeToCollect > TimeSpan.Zero && texts.collectEndDateTime > GameTimeController.GetServerCurrentTime();
        timerToCollect.Object.SetActive(isWaiting);
        if (isWaiting)
            timerToCollect.SetTimer(texts!.collectEndDateTime, Context.IncomeMenu.Fill, texts.timeToCollect);
        foreach (var one in maximumObjects)
            one.SetActive(texts?.isAtCap == true);
        if (texts is not null)
            collectButton.SetText(string.Format(COLLECT_FORMAT,
                HelperConvertAndFormat.GetTextIcon(texts.incomeType), StringTables.Get(TextTables.Common, COLLECT_KEY)));
    }

    public void OnCollectButton()
    {
        if (GameData.City.GetBuildingViewByPlayerBuildingId(income.buildingSaveData.playerBuildingId) is { doingPreCollect: false } view)
            CollectIncome(view, Context.IncomeMenu).Forget();
    }

    static async Task CollectIncome(BuildingView view, CityIncomeMenu menu)
    {
        HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        try
        {
            var answer = HelperCore.WaitEvent<OnPostCollectBuilding>();
            view.DoCollect();
            await answer;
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
