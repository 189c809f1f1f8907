namespace Vantor.Tutorial.Requirements;

/// <summary>A condition that only accepts frames of certain types, from which the player assembles something.</summary>
public class ItemFrameTypeValidator : ItemValidatorBase
{
    public List<FrameType> itemFrameTypeList = [];

    public override bool ItemIsValid(RuntimeItemData item) =>
        item.itemConfig?.Data.assemblyItemData is { } assembly && itemFrameTypeList.Contains(assembly.frameType);
}
