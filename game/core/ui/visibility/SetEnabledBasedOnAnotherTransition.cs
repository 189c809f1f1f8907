namespace Vantor.Utils;

/// <summary>Activates an object when a transition shows its own element, and deactivates the object when the transition hides that element.</summary>
public class SetEnabledBasedOnAnotherTransition : Component
{
    public BaseTransition copyFrom = null!;
    public SceneObject thisObject = null!;

    protected override void OnLateStep() => thisObject.SetActive(copyFrom.hasEntered);
}
