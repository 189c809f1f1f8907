namespace Vantor.Tutorial.Requirements;

/// <summary>The player owns finds of a kind, and has room for more.</summary>
public class WaitRequirementsInventory : WaitRequirementsBase
{
    public int minSpaces, minItems;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete()
    {
        var inventory = Player.playerInventory;
        return inventory.itemsData.Count >= minItems && Math.Max(0, inventory.GetEmptySpaces()) >= minSpaces && validatorList.Count(inventory.itemsData) >= minItems;
    }
}
