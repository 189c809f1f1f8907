namespace Vantor.Server;

public sealed record LotBoughtEvent(string LotId) : PlayerEvent;

public sealed record BuildingRepairedEvent(string PathId) : PlayerEvent;

/// <summary>Reported when the player has bought a new decoration or rent house.</summary>
public sealed record BuildingBoughtEvent(string PathId, BuildingType Type) : PlayerEvent;

public sealed record BuildingUpgradedEvent(string PathId, int Level) : PlayerEvent;

public sealed record MinorLevelsBoughtEvent(string PathId, int Count) : PlayerEvent;

/// <summary>Reported for each building whose income the player has collected, alone or together with others.</summary>
public sealed record IncomeCollectedEvent(BuildingType From, int Amount) : PlayerEvent;

public sealed record StatuePlacedEvent(string StatueId) : PlayerEvent;

public sealed record CityVisitedEvent(string PlayerId) : PlayerEvent;

public sealed record DamageRepairedEvent(string Job) : PlayerEvent;

public sealed record VehicleParkedEvent(string ItemId) : PlayerEvent;
