namespace Vantor.Tutorial.Requirements;

/// <summary>What some collection has a place for.</summary>
public class CollectionItemValidator : ItemValidatorBase
{
    public override bool ItemIsValid(RuntimeItemData item) => item.itemConfig?.Data.HasCollection() == true;
}
