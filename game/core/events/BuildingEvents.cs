namespace Vantor.Events;

/// <summary>Asks whether to visit another player's city.</summary>
/// <param name="onVisit">Called when the player says yes, before the visit starts.</param>
public record TriggerSetupVisit(string playerId, CityVisitOrigin origin, Action? onVisit = null) : GameEvent;

/// <param name="boughtHC">Hard currency skipped the wait.</param>
public record OnCompleteBuilding(
    BuildingSaveData buildingSaveData, bool boughtHC, int boughtHcValue, int totalSecondsToBuild) : GameEvent;

/// <param name="boughtHC">Hard currency skipped the wait.</param>
public record OnUpgradeBuilding(
    BuildingSaveData buildingSaveData, CostData[] finalCost, bool boughtHC, int boughtHcValue, int totalSecondsToBuild) : GameEvent;

public record OnUpgradeCompleteBuilding(BuildingSaveData buildingSaveData, int totalSecondsToBuild) : GameEvent;

public record OnUpgradeMinorBuilding(BuildingSaveData buildingSaveData) : GameEvent;

/// <param name="boughtHC">Hard currency skipped the wait.</param>
public record OnRepairBuilding(
    BuildingSaveData buildingSaveData, bool boughtHC, int boughtHcValue, int totalSecondsToBuild) : GameEvent;

public record OnCityVisitFinished(TimeSpan timeSpent, string otherPlayerId, CityVisitOrigin origin) : GameEvent;

public record OnUnlockFeature(string featureName) : GameEvent;
