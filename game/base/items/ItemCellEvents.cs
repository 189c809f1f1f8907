namespace Vantor.Events;

public record OnItemCellClicked(ItemCell itemCell) : GameEvent;

/// <summary>Offers the player to rent another slot for a cell's item, if all slots of the building are taken.</summary>
public record TriggerCheckSlotOffer(ItemCell itemCell) : GameEvent;

public record OnItemDropSlot(ItemCell itemCell, SlotDropItem slotDropItem) : GameEvent;
