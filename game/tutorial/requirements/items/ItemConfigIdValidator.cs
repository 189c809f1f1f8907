namespace Vantor.Tutorial.Requirements;

/// <summary>A condition that only accepts certain kinds of items.
/// <see cref="itemTargetType" /> decides whether their ids come from itemConfigIdList or from the settings of the tutorial.</summary>
public class ItemConfigIdValidator : ItemValidatorBase
{
    public ItemTargetType itemTargetType;
    public List<string> itemConfigIdList = [];

    public override bool ItemIsValid(RuntimeItemData item) => itemTargetType switch
    {
        ItemTargetType.LOCAL_ITEM => itemConfigIdList.Contains(item.itemConfigId),
        ItemTargetType.ANY_ITEM => false,
        _ => GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType) == item.itemConfigId,
    };
}
