namespace Vantor.Tutorial.Requirements;

public class ItemFrameTypeValidator : ItemValidatorBase
{
    public List<FrameType> itemFrameTypeList = [];

    public override bool ItemIsValid(RuntimeItemData item) =>
        item.itemConfig?.Data.assemblyItemData is { } assembly && itemFrameTypeList.Contains(assembly.frameType);
}
