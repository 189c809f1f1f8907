namespace Vantor.Tutorial;

/// <summary>An action in a scene that a tutorial step can start.</summary>
public interface ITutorialAction
{
    void ActiveAction();
}

/// <summary>An action that calls a list of callbacks.</summary>
public class TutorialAction : ITutorialAction
{
    public CallbackList OnActiveAction = new();

    public void ActiveAction() => OnActiveAction.Invoke();
}

/// <summary>Adds an action to an object, so that a tutorial step can start it.</summary>
public class TutorialActionBehaviour : Component
{
    public TutorialAction tutorialAction = new();
}
