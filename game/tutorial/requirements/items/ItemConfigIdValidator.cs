namespace Vantor.Tutorial.Requirements;

/// <summary>Accepts items with certain IDs, or the item of a tutorial auction.</summary>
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
