namespace Vantor.Events;

/// <summary>Starts placing a building.</summary>
/// <param name="playerBuildingId">Given when it is taken back from the archive.</param>
public record TriggerAddBuilding(string buildingConfigId, string? playerBuildingId, BuildingType type) : GameEvent;

/// <summary>Gives the placement up.</summary>
public record TriggerCancelBuilding : GameEvent;

/// <summary>Ends the placement where the building stands.</summary>
public record TriggerConfirmEditBuilding : GameEvent;

public record TriggerArchiveDecorationBuilding : GameEvent;

/// <param name="boughtHc">Hard currency paid for the rest of the wait.</param>
public record TriggerCompleteBuilding(BuildingView buildingView, bool boughtHc) : GameEvent;

public record TriggerHurryUpBuildBuilding(bool watchedAd) : GameEvent;

public record TriggerHurryUpUpgradeBuilding(bool watchedAd) : GameEvent;

/// <param name="boughtHcValue">Hard currency paid to skip the wait.</param>
public record TriggerUpgradeBuilding(bool boughtHc, int boughtHcValue) : GameEvent;

public record TriggerUpgradeMinorBuilding(int minorIncreased) : GameEvent;

public record TriggerUpgradeCompleteBuilding : GameEvent;

public record TriggerRepairBuilding(BuildingView repairBuilding) : GameEvent;

public record TriggerRepairBuildingMaintenance(BuildingView repairBuildingMaintenance) : GameEvent;

/// <summary>Collects a building's income.</summary>
public record TriggerCollectBuilding(string selectedBuildingId, BuildingView selectedBuildingView) : GameEvent;

public record TriggerConfirmBuyLot(LotView lotView) : GameEvent;

public record TriggerInfoBuilding(BuildingType buildingType, SceneObject buttonObj) : GameEvent;

/// <summary>Selects a building, known by its id or by its kind.</summary>
/// <param name="enterBuildingDirectly">Also enters it.</param>
public record TriggerOpenBuilding(
    string? playerBuildingId, BuildingType buildingType, bool moveCamera, bool enterBuildingDirectly) : GameEvent
{
    public TriggerOpenBuilding(string playerBuildingId, bool moveCamera = false, bool enterBuildingDirectly = false)
        : this(playerBuildingId, BuildingType.NONE, moveCamera, enterBuildingDirectly) { }

    public TriggerOpenBuilding(BuildingType buildingType, bool moveCamera = false, bool enterBuildingDirectly = false)
        : this(null, buildingType, moveCamera, enterBuildingDirectly) { }
}

public record TriggerOpenLot(string lotId, bool moveCamera = true) : GameEvent;

public record TriggerOpenParkingSpot(string parkingSpotId, bool moveCamera) : GameEvent;

public record TriggerVisitBuilding(BuildingView BuildingView) : GameEvent;

/// <summary>A building's menu closes and the city comes back.</summary>
public record TriggerActionBeforeCloseBuildingMenu : GameEvent;

public record OnPostCollectBuilding : GameEvent;

public record OnArchivedBuildingsUpdated : GameEvent;

/// <summary>The city began or ended a sequence during which nothing else may start.</summary>
public record OnCityBuildingDoingFeedbackChanged : GameEvent;

/// <summary>Nothing in town calls the player any more.</summary>
public record OnCityFellSilent : GameEvent;
