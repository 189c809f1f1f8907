namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met when the player owns enough items of certain kinds and has enough free storage slots.</summary>
public class WaitRequirementsInventory : WaitRequirementsBase
{
    /// <summary>The number of free slots that the storage must have.</summary>
    public int minSpaces;

    /// <summary>The number of items that the player must own. Only items that all validators accept count.</summary>
    public int minItems;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete()
    {
        var inventory = GameData.Inventory;
        var freeSlots = Math.Max(0, inventory.GetEmptySpaces());
        return freeSlots >= minSpaces && validatorList.CountValidItems(inventory.itemsData) >= minItems;
    }
}
