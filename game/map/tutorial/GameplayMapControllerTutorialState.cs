namespace Vantor.Tutorial;

/// <summary>Opens what a pin of a kind has to offer.</summary>
public class GameplayMapControllerTutorialState : CommandTutorialState
{
    public MapPinType pinType;

    protected override void Command() => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetAnyPinByType(pinType)?.EnterPinPreAction();
}
