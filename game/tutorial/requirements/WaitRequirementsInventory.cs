namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met when the player owns enough items of certain kinds and has enough free storage slots.</summary>
public class WaitRequirementsInventory : WaitRequirementsBase
{
    public int minSpaces, minItems;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete()
    {
        var inventory = GameData.Inventory;
        return inventory.itemsData.Count >= minItems && Math.Max(0, inventory.GetEmptySpaces()) >= minSpaces
            && validatorList.CountValidItems(inventory.itemsData) >= minItems;
    }
}
