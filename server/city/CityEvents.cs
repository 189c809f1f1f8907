namespace Vantor.Server;

public sealed record LotBoughtEvent(string LotConfigId) : PlayerEvent;

public sealed record BuildingRepairedEvent(string BuildingConfigId) : PlayerEvent;

/// <summary>Reported when the player has bought a new decoration or rent house.</summary>
public sealed record BuildingBoughtEvent(string BuildingConfigId, BuildingType Type) : PlayerEvent;

public sealed record BuildingUpgradedEvent(string BuildingConfigId, int Level) : PlayerEvent;

public sealed record BuildingMinorLevelsBoughtEvent(string BuildingConfigId, int Count) : PlayerEvent;

/// <summary>Reported once for each building whose income the player collects, even if the player collects the income of all buildings at once.</summary>
public sealed record IncomeCollectedEvent(BuildingType SourceBuilding, int Amount) : PlayerEvent;

public sealed record StatuePlacedEvent(string StatueConfigId) : PlayerEvent;

public sealed record CityVisitedEvent(string PlayerId) : PlayerEvent;

public sealed record CityDamageRepairedEvent(string CostRewardId) : PlayerEvent;

public sealed record VehicleParkedEvent(string ItemConfigId) : PlayerEvent;
