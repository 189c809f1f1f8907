namespace Vantor;

/// <summary>Panel that shows what a new building gives, costs and requires before the player builds it.</summary>
public partial class CityBuildingInfoView : Component
{
    const string ARCHIVE_LOCATION_KEY = "archive_building_card", MAX_LOCALIZATION_KEY = "max";

    public Text titleText = null!, descriptionText = null!, txtArchiveAmount = null!, timerText = null!;
    public SceneObject buildContent = null!, archivedContent = null!;
    public CostBuildingView[] costBuildingViews = [];
    public RequirementBuildingView[] requirementBuildingViews = [];
    public BenefitBuildingView[] benefitBuildingViews = [];
    public Image icon = null!;
    public CostButtonUI costButton = null!;
    public BaseTransition costButtonTransition = null!;
    public UnmetRequirementView requirement = null!;
    public SceneObject requirementsLabel = null!;

    readonly Listeners listeners = new();
    BuildingButton? buildingButton;

    protected override void OnCreated() => listeners.Add<TriggerInfoBuilding>(FillView);

    protected override void OnDestroyed() => listeners.RemoveAll();

    void FillView(TriggerInfoBuilding info)
    {
        if (info.buildingType == BuildingType.STATUE || info.buttonObj.Get<BuildingButton>() is not { } button)
            return;

        buildingButton = button;
        ResetView();
        (titleText.Content, descriptionText.Content, icon.Picture) =
            (button.GetBuildingLocalizedName(), button.GetBuildingLocalizedDescription(), button.GetLoadedIcon());
        ShowBenefits(button);
        Send(new TriggerChangePage(CityPages.BuildingInfo));
        if (button.amountArchived > 0)
            ShowStoredBuilding(button);
        else
            ShowNewBuilding(button);
    }

    void ResetView()
    {
        buildContent.SetActive(false);
        archivedContent.SetActive(false);
        HideButtons();
        Array.ForEach(costBuildingViews, static row => row.ResetCostView());
        Array.ForEach(requirementBuildingViews, static row => row.ShowRequirementView(false));
        Array.ForEach(benefitBuildingViews, static row => row.ResetBenefitView());
    }

    void HideButtons()
    {
        costButtonTransition.DoTween(false);
        requirement.Hide();
    }

    void ShowBenefits(BuildingButton button)
    {
        var (level, minorLevel) = button.lastLevelArchived is { } archived && archived.GetBuildingData() is { } kept
            ? (kept, archived.minorLevel)
            : (button.GetSettingBuildingData(), 0);
        var names = GameData.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data;
        foreach (var benefit in level.benefitsData)
            Offer(benefit.benefitType, level.GetBenefitValue(minorLevel, benefit.benefitType),
                names.CheckHasExtraFieldBenefits(level.buildingType, benefit.benefitType));
        Offer(BenefitType.NW, level.networth + level.GetNwFromMinorLevels(minorLevel));
        if (level.GetIncomePerMinute(minorLevel) is { } income && level.GetCapCollectValue(minorLevel) is { } cap)
        {
            Offer(BenefitType.SC_GENERATION, income);
            Offer(BenefitType.SC_CAP, cap);
        }

        void Offer(BenefitType type, float value, string? name = null) => Array.ForEach(benefitBuildingViews, row => row.FillBenefitView(value, type, name));
    }

    void ShowStoredBuilding(BuildingButton button)
    {
        archivedContent.SetActive(true);
        txtArchiveAmount.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, ARCHIVE_LOCATION_KEY), button.amountArchived);
    }

    void ShowNewBuilding(BuildingButton button)
    {
        buildContent.SetActive(true);
        foreach (var cost in button.GetFinalCosts())
            Array.ForEach(costBuildingViews, row => row.FillCostView(cost, showCurrentAmount: false, canShowGoButton: true));
        foreach (var one in button.GetRequirements())
            Array.ForEach(requirementBuildingViews, row => row.FillRequirementView(one, showCurrentAmount: false));
        requirementsLabel.SetActive(requirementBuildingViews.Any(static row => row.Object.IsActiveSelf));
        timerText.Content = HelperConvertAndFormat.SecondsToTimeText(button.GetBuildSecondsToBuild());
        SetAddBuildingButton(button);
    }

    /// <summary>Shows the button that builds the building, or the reason why the player can't build it yet.</summary>
    void SetAddBuildingButton(BuildingButton button)
    {
        var limit = button.GetSettingBuildingData().settingsBuildingPath!.Data.GetLimitsBuildingData(GameData.PlayerStatus, GameData.PlayerCity);
        if (limit is null)
            requirement.ShowRequirement(HelperCity.GetMinLimitBuildingData(button.GetLimits())?.requirementsData ?? []);
        else if (button.GetAmountByTypeBuilding() >= limit.amount)
            requirement.ShowRequirement($"{StringTables.Get(TextTables.Common, MAX_LOCALIZATION_KEY)} {limit.amount}");
        else if (!GameData.PlayerStatus.CheckRequirements(button.GetRequirements(), GameData.PlayerCity))
            requirement.ShowRequirement(button.GetRequirements());
        else
        {
            costButton.SetIsFreeButton(button.IsFree);
            costButton.FillCheckCostsButton(AddBuilding, null, button.GetInitialCosts());
            costButtonTransition.DoTween(true);
        }
    }

    /// <summary>Closes the page if it has no building to show. That happens after a change of language, which creates the page anew.</summary>
    void OnEnterPage()
    {
        if (buildingButton is null)
            World.PostToMainThread(Close);
    }

    public void AddBuilding() => buildingButton?.SendAddBuilding();

    /// <summary>Closes the build menu, deselects the lot and goes to the building that is a requirement for the shown one.</summary>
    public void GoToRequirementBuilding()
    {
        GameData.City.SelectedLot?.UpdateUnlockedPin();
        GameData.City.ResetSelectedLot();
        Send(new TriggerChangePage(CityPages.Main));
        HelperCity.GoToBuildingByPath(requirement.requirementBuildingId);
    }

    public void Close()
    {
        buildingButton = null;
        CityPages.OpenPage(CityPages.BuildMenu);
    }
}
