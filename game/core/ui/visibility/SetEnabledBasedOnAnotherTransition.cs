namespace Vantor.Utils;

/// <summary>Activates an object while the element of a transition is shown.</summary>
public class SetEnabledBasedOnAnotherTransition : Component
{
    public BaseTransition copyFrom = null!;
    public SceneObject thisObject = null!;

    protected override void OnLateStep() => thisObject.SetActive(copyFrom.hasEntered);
}
