namespace Vantor.Tutorial.Requirements;

/// <summary>A condition that only accepts items of certain kinds, or the kind that a tutorial auction offers.</summary>
public class ItemConfigIdValidator : ItemValidatorBase
{
    public ItemTargetType itemTargetType;
    public List<string> itemConfigIdList = [];

    public override bool ItemIsValid(RuntimeItemData item) => itemTargetType switch
    {
        ItemTargetType.LOCAL_ITEM => itemConfigIdList.Contains(item.itemConfigId),
        ItemTargetType.ANY_ITEM => false,
        _ => DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetItem(itemTargetType) == item.itemConfigId,
    };
}
