namespace Vantor.Tutorial.Requirements;

public class ItemTypeValidator : ItemValidatorBase
{
    public List<ItemType> itemTypeList = [];

    public override bool ItemIsValid(RuntimeItemData item) => item.itemConfig is { Data: var kind } && itemTypeList.Contains(kind.itemType);
}
