namespace Vantor.Events;

/// <summary>Starts the placement of a building on a lot.</summary>
/// <param name="playerBuildingId">The id of a building that the player had put away and now places again; null for a new building.</param>
public record TriggerAddBuilding(string buildingConfigId, string? playerBuildingId, BuildingType type) : GameEvent;

/// <summary>Cancels the placement of a building.</summary>
public record TriggerCancelBuilding : GameEvent;

/// <summary>Confirms the placement of a building.</summary>
public record TriggerConfirmEditBuilding : GameEvent;

/// <summary>Puts the selected building away. Only decorations and rental houses can be put away.</summary>
public record TriggerArchiveDecorationBuilding : GameEvent;

/// <summary>Pays for the completion of a building whose construction time is over.</summary>
/// <param name="boughtHc">Whether the player pays the missing part of the price with gems.</param>
public record TriggerCompleteBuilding(BuildingView buildingView, bool boughtHc) : GameEvent;

/// <summary>Shortens the construction of the selected building.</summary>
/// <param name="watchedAd">Whether the player has watched an ad for this. If not, the player pays with gems.</param>
public record TriggerHurryUpBuildBuilding(bool watchedAd) : GameEvent;

/// <summary>Shortens the upgrade of the building that the upgrade popup shows.</summary>
/// <param name="watchedAd">Whether the player has watched an ad for this. If not, the player pays with gems.</param>
public record TriggerHurryUpUpgradeBuilding(bool watchedAd) : GameEvent;

/// <summary>Starts the upgrade of the building that the upgrade popup shows.</summary>
/// <param name="boughtHcValue">The number of gems that the player pays for the missing part of the price.</param>
public record TriggerUpgradeBuilding(bool boughtHc, int boughtHcValue) : GameEvent;

/// <summary>Buys minor levels, which are small upgrades within a building's level.</summary>
/// <param name="minorIncreased">The number of minor levels that the player buys at once.</param>
public record TriggerUpgradeMinorBuilding(int minorIncreased) : GameEvent;

/// <summary>Completes an upgrade whose time is over.</summary>
public record TriggerUpgradeCompleteBuilding : GameEvent;

/// <summary>Pays for the repair of a broken building.</summary>
public record TriggerRepairBuilding(BuildingView repairBuilding) : GameEvent;

/// <summary>Ends the maintenance that a building needs from time to time.</summary>
public record TriggerRepairBuildingMaintenance(BuildingView repairBuildingMaintenance) : GameEvent;

/// <summary>Collects a building's income.</summary>
public record TriggerCollectBuilding(string selectedBuildingId, BuildingView selectedBuildingView) : GameEvent;

/// <summary>Buys a lot.</summary>
public record TriggerConfirmBuyLot(LotView lotView) : GameEvent;

/// <summary>Opens the information about a building that the player can build.</summary>
/// <param name="buttonObj">The button of this building in the build menu.</param>
public record TriggerInfoBuilding(BuildingType buildingType, SceneObject buttonObj) : GameEvent;

/// <summary>Takes the player to a building, which is identified by its id or by its type.</summary>
/// <param name="enterBuildingDirectly">Whether the player also enters the building.</param>
public record TriggerOpenBuilding(
    string? playerBuildingId, BuildingType buildingType, bool moveCamera, bool enterBuildingDirectly) : GameEvent
{
    public TriggerOpenBuilding(string playerBuildingId, bool moveCamera = false, bool enterBuildingDirectly = false)
        : this(playerBuildingId, BuildingType.NONE, moveCamera, enterBuildingDirectly) { }

    public TriggerOpenBuilding(BuildingType buildingType, bool moveCamera = false, bool enterBuildingDirectly = false)
        : this(null, buildingType, moveCamera, enterBuildingDirectly) { }
}

/// <summary>Has the same effect as a tap on a lot.</summary>
/// <param name="moveCamera">Whether the camera moves to the lot first.</param>
public record TriggerOpenLot(string lotId, bool moveCamera = true) : GameEvent;

/// <summary>Has the same effect as a tap on a parking spot.</summary>
/// <param name="moveCamera">Whether the camera moves to the parking spot first.</param>
public record TriggerOpenParkingSpot(string parkingSpotId, bool moveCamera) : GameEvent;

/// <summary>Sent when the player taps a building in a visited city.</summary>
public record TriggerVisitBuilding(BuildingView BuildingView) : GameEvent;

/// <summary>
/// Despite its name, sent after the player has left a building's page and is back in the city. The action that was stored for this moment then runs.
/// </summary>
public record TriggerActionBeforeCloseBuildingMenu : GameEvent;

/// <summary>Sent when an attempt to collect a building's income has ended, successful or not.</summary>
public record OnPostCollectBuilding : GameEvent;

public record OnArchivedBuildingsUpdated : GameEvent;

/// <summary>Sent when the city starts or ends an animated sequence, during which it ignores taps.</summary>
public record OnCityBuildingDoingFeedbackChanged : GameEvent;

/// <summary>Sent when the last large notification badge above the city's buildings has disappeared.</summary>
public record OnCityBadgesCleared : GameEvent;
