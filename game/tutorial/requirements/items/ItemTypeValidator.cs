namespace Vantor.Tutorial.Requirements;

/// <summary>A condition that only accepts items of certain types.</summary>
public class ItemTypeValidator : ItemValidatorBase
{
    public List<ItemType> itemTypeList = [];

    public override bool ItemIsValid(RuntimeItemData item) => item.itemConfig is not null && itemTypeList.Contains(item.itemConfig.Data.itemType);
}
