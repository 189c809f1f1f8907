namespace Vantor.Tutorial.Requirements;

/// <summary>A condition that only accepts items in certain states, such as clean ones.</summary>
public class StateItemValidator : ItemValidatorBase
{
    public List<ItemState> itemStatesList = [];

    public override bool ItemIsValid(RuntimeItemData item) => itemStatesList.Contains(item.state);
}
