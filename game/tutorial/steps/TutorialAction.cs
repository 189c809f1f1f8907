namespace Vantor.Tutorial;

/// <summary>Something in a scene that a lesson can set off.</summary>
public interface ITutorialAction
{
    void ActiveAction();
}

public class TutorialAction : ITutorialAction
{
    public CallbackList OnActiveAction = new();

    public void ActiveAction() => OnActiveAction.Invoke();
}

/// <summary>Lets an object be set off by a lesson.</summary>
public class TutorialActionBehaviour : Component
{
    public TutorialAction tutorialAction = new();
}
