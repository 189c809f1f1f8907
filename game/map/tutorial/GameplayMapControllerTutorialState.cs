namespace Vantor.Tutorial;

/// <summary>Step of a tutorial that opens the panel of a pin on the map. The pin has the given type.</summary>
public class GameplayMapControllerTutorialState : CommandTutorialState
{
    public MapPinType pinType;

    protected override void RunCommand() => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetAnyPinByType(pinType)?.EnterPinPreAction();
}
