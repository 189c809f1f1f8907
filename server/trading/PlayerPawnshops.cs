namespace Vantor.Server;

/// <summary>The slots of a player's pawnshops.</summary>
[PlayerRecord("Pawnshops")]
public sealed class PlayerPawnshops : BuildingPlaces<PawnshopPlace>;

public sealed class PawnshopPlace : SlottedPlace<PawnShopSlotData>;
