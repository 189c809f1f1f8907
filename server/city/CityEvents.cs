namespace Vantor.Server;

public sealed record LotBought(string LotId) : Fact;

public sealed record BuildingRepaired(string PathId) : Fact;

/// <summary>The player has bought a new decoration or rent house.</summary>
public sealed record BuildingBuilt(string PathId, BuildingType Type) : Fact;

public sealed record BuildingUpgraded(string PathId, int Level) : Fact;

public sealed record MinorLevelsBought(string PathId, int Count) : Fact;

/// <summary>The player has collected a building's income, by itself or together with others.</summary>
public sealed record IncomeCollected(BuildingType From, int Amount) : Fact;

public sealed record StatuePlaced(string StatueId) : Fact;

public sealed record CityVisited(string PlayerId) : Fact;

public sealed record DamageMended(string Job) : Fact;

public sealed record VehicleParked(string ItemId) : Fact;
