using Engine;
using Oskel.Transition;

namespace Vantor.Utils;

/// <summary>Has a layout made anew from time to time.</summary>
public class AutoRefreshLayoutElement : Component
{
    /// <summary>Seconds.</summary>
    public float refreshTime = 60;

    public Rect targetNode = null!;
    public float currentTimer = 60;

    protected override void OnStarted() => currentTimer = refreshTime;

    protected override void OnStep()
    {
        currentTimer -= World.Time.Delta;
        if (currentTimer > 0)
            return;
        currentTimer = refreshTime;
        Layouts.Rebuild(targetNode.Object);
    }
}

/// <summary>Begins each time without place, turn or scale of its own.</summary>
public class ResetTransformOnEnable : Component
{
    public bool resetLocalPosition;
    public bool resetLocalRotation;
    public bool resetScale;

    protected override void OnEnabled()
    {
        if (resetLocalPosition)
            Object.LocalPosition = System.Numerics.Vector3.Zero;
        if (resetLocalRotation)
            Object.LocalRotation = System.Numerics.Quaternion.Identity;
        if (resetScale)
            Object.LocalScale = System.Numerics.Vector3.One;
    }
}

/// <summary>Switches an object on while another element is shown.</summary>
public class SetEnabledBasedOnAnotherTransition : Component
{
    public BaseTransition copyFrom = null!;
    public SceneObject thisObject = null!;

    protected override void OnLateStep() => thisObject.SetActive(copyFrom.hasEntered);
}

/// <summary>Shows a group while another one can be used.</summary>
public class SetVisibleBasedOnAnotherCanvasGroup : Component
{
    public CanvasGroup copyFromCanvas = null!;
    public CanvasGroup thisCanvas = null!;

    protected override void OnStep()
    {
        var isVisible = copyFromCanvas.Interactable;
        (thisCanvas.Interactable, thisCanvas.BlocksRays, thisCanvas.Alpha) = (isVisible, isVisible, isVisible ? 1 : 0);
    }
}

/// <summary>Lives on when its scene goes.</summary>
public class FlagAsDontDestroy : Component
{
    protected override void OnCreated() => Object.KeepAcrossScenes();
}
