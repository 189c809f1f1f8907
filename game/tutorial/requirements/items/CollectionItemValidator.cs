namespace Vantor.Tutorial.Requirements;

/// <summary>A condition that only accepts items that belong to a collection.</summary>
public class CollectionItemValidator : ItemValidatorBase
{
    public override bool ItemIsValid(RuntimeItemData item) => item.itemConfig?.Data.HasCollection() == true;
}
