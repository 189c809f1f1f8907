namespace Vantor.Utils;

/// <summary>Switches an object on while another element is shown.</summary>
public class SetEnabledBasedOnAnotherTransition : Component
{
    public BaseTransition copyFrom = null!;
    public SceneObject thisObject = null!;

    protected override void OnLateStep() => thisObject.SetActive(copyFrom.hasEntered);
}
