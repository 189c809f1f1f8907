namespace Vantor.Server;

public sealed record LotBought(string LotId) : Fact;

public sealed record BuildingRepaired(string PathId) : Fact;

/// <summary>A new decoration or rent house stands.</summary>
public sealed record BuildingBuilt(string PathId, BuildingType Type) : Fact;

public sealed record BuildingUpgraded(string PathId, int Level) : Fact;

public sealed record MinorLevelsBought(string PathId, int Count) : Fact;

/// <summary>A building paid what it had earned, by itself or together with others.</summary>
public sealed record IncomeCollected(BuildingType From, int Amount) : Fact;

public sealed record StatuePlaced(string StatueId) : Fact;

public sealed record CityVisited(string PlayerId) : Fact;

public sealed record DamageMended(string Job) : Fact;

public sealed record VehicleParked(string ItemId) : Fact;
