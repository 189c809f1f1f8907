namespace Vantor.Tutorial;

/// <summary>Tutorial command that opens the panel of a pin of the given type.</summary>
public class GameplayMapControllerTutorialState : CommandTutorialState
{
    public MapPinType pinType;

    protected override void Command() => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetAnyPinByType(pinType)?.EnterPinPreAction();
}
