namespace Vantor.Events;

public record OnItemCellClicked(ItemCell itemCell) : GameEvent;

/// <summary>Checks whether all slots of the building are taken. If so, offers the player to rent another slot for this cell's item.</summary>
public record TriggerCheckSlotOffer(ItemCell itemCell) : GameEvent;

public record OnItemDropSlot(ItemCell itemCell, SlotDropItem slotDropItem) : GameEvent;
