namespace Vantor.Events;

public record OnItemCellClicked(ItemCell itemCell) : GameEvent;

/// <summary>Offers a cell's item to a free slot.</summary>
public record TriggerCheckSlotOffer(ItemCell itemCell) : GameEvent;

public record OnItemDropSlot(ItemCell itemCell, SlotDropItem slotDropItem) : GameEvent;
