namespace Vantor.Events;

public record OnItemCellClicked(ItemCell itemCell) : GameEvent;

/// <summary>Offers to rent a further slot for a cell's item, if all slots are taken.</summary>
public record TriggerCheckSlotOffer(ItemCell itemCell) : GameEvent;

public record OnItemDropSlot(ItemCell itemCell, SlotDropItem slotDropItem) : GameEvent;
