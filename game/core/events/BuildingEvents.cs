namespace Vantor.Events;

/// <summary>Tells the popup that asks whether to visit another player's city which player this is. Send it before you open the popup.</summary>
/// <param name="onVisit">Called when the player agrees to the visit, before it starts.</param>
public record TriggerSetupVisit(string playerId, CityVisitOrigin origin, Action? onVisit = null) : GameEvent;

/// <param name="boughtHC">True if the player paid the missing part of the price with hard currency.</param>
public record OnCompleteBuilding(
    BuildingSaveData buildingSaveData, bool boughtHC, int boughtHcValue, int totalSecondsToBuild) : GameEvent;

/// <param name="boughtHC">True if the player paid the missing part of the price with hard currency.</param>
public record OnUpgradeBuilding(
    BuildingSaveData buildingSaveData, CostData[] finalCost, bool boughtHC, int boughtHcValue, int totalSecondsToBuild) : GameEvent;

public record OnUpgradeCompleteBuilding(BuildingSaveData buildingSaveData, int totalSecondsToBuild) : GameEvent;

public record OnUpgradeMinorBuilding(BuildingSaveData buildingSaveData) : GameEvent;

/// <param name="boughtHC">True if the player paid the missing part of the price with hard currency.</param>
public record OnRepairBuilding(
    BuildingSaveData buildingSaveData, bool boughtHC, int boughtHcValue, int totalSecondsToBuild) : GameEvent;

public record OnCityVisitFinished(TimeSpan timeSpent, string otherPlayerId, CityVisitOrigin origin) : GameEvent;

public record OnUnlockFeature(string featureName) : GameEvent;
