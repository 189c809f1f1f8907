namespace Vantor.Tutorial.Requirements;

public class StateItemValidator : ItemValidatorBase
{
    public List<ItemState> itemStatesList = [];

    public override bool ItemIsValid(RuntimeItemData item) => itemStatesList.Contains(item.state);
}
