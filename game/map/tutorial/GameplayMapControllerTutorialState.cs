namespace Vantor.Tutorial;

/// <summary>A tutorial step that opens the panel of a map pin. It chooses a pin of the given type.</summary>
public class GameplayMapControllerTutorialState : ImmediatelyEndingTutorialState
{
    public MapPinType pinType;

    protected override void RunCommand() => GameData.MapPins.GetAnyPinByType(pinType)?.OpenPanel();
}
