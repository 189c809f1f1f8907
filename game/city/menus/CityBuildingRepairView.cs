namespace Vantor;

/// <summary>Page on which the player repairs a ruin. It shows the reward and the price or, in place of the price, a requirement that isn't met yet.</summary>
public partial class CityBuildingRepairView : Component
{
    public CostButtonUI costButton = null!;
    public BaseTransition costButtonTransition = null!;
    public UnmetRequirementView requirement = null!;
    public Text titleText = null!, descriptionText = null!;
    public SceneObject rewardObject = null!;
    public RewardView rewardView = null!;
    public BuildingIconView icon = null!;

    /// <summary>Shows the selected ruin, with the price of its repair or the requirement that the player must meet first.</summary>
    public void FillView()
    {
        HideButtons();
        if (GameData.City.SelectedBuilding is not { } building)
            return;

        titleText.Content = building.GetBuildingLocalizedName();
        descriptionText.Content = building.GetBuildingLocalizedDescriptionConstruction();
        ShowReward(building);
        icon.ShowIcon(building);

        var canRepair = building.CheckRequirements();
        if (canRepair)
        {
            costButton.FillCheckCostsButton(DoRepairBuilding, textButton: null, building.GetInitialCosts());
            costButtonTransition.Show();
        }
        else
            requirement.ShowRequirement(building.GetRequirements());

        // shows the ruin beside the panel
        building.FocusModelCamera(BuildingMenuPartFactory.BuildingPositionNearPanel);
    }

    /// <summary>Shows the net worth that the player gets for the repair.</summary>
    void ShowReward(BuildingView building)
    {
        // the settings multiply the building's net worth by a factor. The player's house has a factor of its own
        var settings = GameData.Get<SettingsNetworthConfigScriptable>().Data;
        var networthWithoutFactor = building.GetNetworth();
        var isPlayerHouse = building.GetBuildingType() == BuildingType.PLAYER_HOUSE;
        var networth = isPlayerHouse
            ? settings.GetPlayerHouseNetworth(networthWithoutFactor)
            : settings.GetBuildingsNetworth(networthWithoutFactor);

        rewardObject.SetActive(networth >= 1);
        rewardView.FillRewardView(CurrencyType.NET_WORTH, networth);
    }

    void HideButtons()
    {
        costButtonTransition.Hide();
        requirement.Hide();
    }

    public void DoRepairBuilding()
    {
        if (GameData.City.SelectedBuilding is { } building)
            Send(new TriggerRepairBuilding(building));
    }

    /// <summary>Closes the page and goes to the building that is required for this repair.</summary>
    public void GoToRequirementBuilding()
    {
        Close();
        GoToBuildingAfterClosing(requirement.requirementBuildingId).Forget();
    }

    static async Task GoToBuildingAfterClosing(string buildingPath)
    {
        await HelperCity.WaitForRadialMenu();
        HelperCity.GoToBuildingByPath(buildingPath);
    }

    public void Close()
    {
        Send(new TriggerChangePage(CityPages.Main));
        BuildingView.ReturnCameraToCity();
    }

    public void Exit()
    {
        HideButtons();
        GameData.City.DeselectBuilding();
    }
}
