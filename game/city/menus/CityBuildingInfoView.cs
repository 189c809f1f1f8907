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

    /// <summary>Opens the panel for the building whose card was tapped. Statues have no such panel.</summary>
    void FillView(TriggerInfoBuilding info)
    {
        var card = info.buttonObj.Get<BuildingButton>();
        if (info.buildingType == BuildingType.STATUE || card is null)
            return;

        buildingButton = card;
        ResetView();
        titleText.Content = card.GetBuildingLocalizedName();
        descriptionText.Content = card.GetBuildingLocalizedDescription();
        icon.Picture = card.GetLoadedIcon();
        ShowBenefits(card);
        Send(new TriggerChangePage(CityPages.BuildingInfo));

        // a building from the storage is offered instead of a new one
        var hasStoredBuilding = card.amountArchived > 0;
        if (hasStoredBuilding)
            ShowStoredBuilding(card);
        else
            ShowNewBuilding(card);
    }

    /// <summary>Hides everything that depends on the shown building.</summary>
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
        costButtonTransition.Hide();
        requirement.Hide();
    }

    /// <summary>Shows the benefits of the new building, or of the stored one that the player would place instead.</summary>
    void ShowBenefits(BuildingButton button)
    {
        var storedBuilding = button.lastLevelArchived;
        if (storedBuilding?.GetBuildingData() is { } storedBuildingData)
            ShowBenefits(storedBuildingData, storedBuilding.minorLevel);
        else
            ShowBenefits(button.GetSettingBuildingData(), minorLevel: 0);
    }

    void ShowBenefits(BuildingData building, int minorLevel)
    {
        // some types of buildings have their own names for a benefit
        var specialNames = GameData.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data;
        foreach (var benefit in building.benefitsData)
        {
            var value = building.GetBenefitValue(minorLevel, benefit.benefitType);
            var specialName = specialNames.CheckHasExtraFieldBenefits(building.buildingType, benefit.benefitType);
            ShowBenefit(benefit.benefitType, value, specialName);
        }

        ShowNetworthAndIncome(building, minorLevel);
    }

    /// <summary>Shows the net worth that the building gives, and the coins that it produces.</summary>
    void ShowNetworthAndIncome(BuildingData building, int minorLevel)
    {
        // minor levels add to the building's net worth
        var networth = building.networth + building.GetNwFromMinorLevels(minorLevel);
        ShowBenefit(BenefitType.NW, networth);

        var income = building.GetIncomePerMinute(minorLevel);
        var maxIncome = building.GetCapCollectValue(minorLevel);
        if (income is not null && maxIncome is not null)
        {
            ShowBenefit(BenefitType.SC_GENERATION, income.Value);
            ShowBenefit(BenefitType.SC_CAP, maxIncome.Value);
        }
    }

    /// <summary>Passes a benefit to all rows. Only the row for this type of benefit shows it.</summary>
    void ShowBenefit(BenefitType type, float value, string? specialName = null)
    {
        foreach (var row in benefitBuildingViews)
            row.FillBenefitView(value, type, specialName);
    }

    void ShowStoredBuilding(BuildingButton button)
    {
        archivedContent.SetActive(true);
        txtArchiveAmount.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, ARCHIVE_LOCATION_KEY), button.amountArchived);
    }

    /// <summary>Shows what a new building costs and requires, and how long its construction takes.</summary>
    void ShowNewBuilding(BuildingButton button)
    {
        buildContent.SetActive(true);
        Array.ForEach(button.GetFinalCosts(), ShowCost);
        Array.ForEach(button.GetRequirements(), ShowRequirement);

        // the heading is hidden if there are no requirements below it
        var hasRequirements = requirementBuildingViews.Any(static row => row.Object.IsActiveSelf);
        requirementsLabel.SetActive(hasRequirements);
        timerText.Content = HelperConvertAndFormat.SecondsToTimeText(button.GetBuildSecondsToBuild());
        SetAddBuildingButton(button);
    }

    /// <summary>Passes a cost to all rows. Only the row for this type of cost shows it.</summary>
    void ShowCost(CostData cost)
    {
        foreach (var row in costBuildingViews)
            row.FillCostView(cost, showCurrentAmount: false, canShowGoButton: true);
    }

    /// <summary>Passes a requirement to all rows. Only the row for this type of requirement shows it.</summary>
    void ShowRequirement(RequirementDataWithString requirement)
    {
        foreach (var row in requirementBuildingViews)
            row.FillRequirementView(requirement, showCurrentAmount: false);
    }

    /// <summary>Shows the button that builds the building, or the reason why the player can't build it yet.</summary>
    void SetAddBuildingButton(BuildingButton button)
    {
        var buildingSettings = button.GetSettingBuildingData().settingsBuildingPath!.Data;
        var ownedCount = button.GetAmountByTypeBuilding();
        var allowedCount = buildingSettings.GetLimitsBuildingData(GameData.PlayerStatus, GameData.PlayerCity)?.amount ?? 0;
        if (allowedCount == 0)
            requirement.ShowRequirement(GetRequirementsForFirstBuilding(button));
        else if (ownedCount >= allowedCount)
            requirement.ShowRequirement($"{StringTables.Get(TextTables.Common, MAX_LOCALIZATION_KEY)} {allowedCount}");
        else if (!GameData.PlayerStatus.CheckRequirements(button.GetRequirements(), GameData.PlayerCity))
            requirement.ShowRequirement(button.GetRequirements());
        else
            ShowBuildButton(button);
    }

    /// <summary>Returns what the player must achieve to be allowed the first building of this kind.</summary>
    static RequirementDataWithString[] GetRequirementsForFirstBuilding(BuildingButton button) =>
        HelperCity.GetMinLimitBuildingData(button.GetLimits())?.requirementsData ?? [];

    void ShowBuildButton(BuildingButton button)
    {
        costButton.SetIsFreeButton(button.IsFree);
        costButton.FillCheckCostsButton(AddBuilding, textButton: null, button.GetInitialCosts());
        costButtonTransition.Show();
    }

    /// <summary>Closes the page if it has no building to show. A change of language creates the page anew, and it has forgotten its building then.</summary>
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
