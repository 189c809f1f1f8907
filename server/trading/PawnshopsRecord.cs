namespace Vantor.Server;

/// <summary>The slots of a player's pawnshops.</summary>
[PlayerRecord("Pawnshops")]
public sealed class PawnshopsRecord : BuildingStatesRecord<PawnshopState>;

public sealed class PawnshopState : SlottedBuildingState<PawnShopSlotData>;
