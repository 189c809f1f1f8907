namespace Vantor.Server;

/// <summary>What lies on the counters of a player's pawnshops.</summary>
[PlayerRecord("Pawnshops")]
public sealed class PlayerPawnshops : BuildingPlaces<PawnshopPlace>;

public sealed class PawnshopPlace : SlottedPlace<PawnShopSlotData>;
