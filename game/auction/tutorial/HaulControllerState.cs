namespace Vantor.Tutorial;

/// <summary>Sets which items can't be taken off the car once they are on it.</summary>
public class HaulControllerState : CommandTutorialState
{
    public ItemTargetType itemTargetType;
    public List<string> itemsCannotBeRemovedList = [];

    static HaulData Haul => Containers.Get<RuntimeHaulScriptable>().Data;

    protected override void Command()
    {
        tutorialStage.Borrow(nameof(itemsCannotBeRemovedList), static () => Haul.SetItemsCannotBeRemoved([]));
        Haul.SetItemsCannotBeRemoved(itemTargetType switch
        {
            ItemTargetType.LOCAL_ITEM => [.. itemsCannotBeRemovedList],
            ItemTargetType.ANY_ITEM => [],
            _ => [Containers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetItem(itemTargetType)],
        });
    }
}
