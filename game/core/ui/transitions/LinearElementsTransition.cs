namespace Vantor;

/// <summary>Plays the transitions of several elements one after another.</summary>
public class LinearElementsTransition : BaseTransition
{
    /// <summary>Parent of the elements.</summary>
    public SceneObject content = null!;

    /// <summary>Sets each element to the opposite state before the first one is played.</summary>
    public bool setStateFirst;

    /// <summary>When showing, deactivates each element until it is played.</summary>
    public bool disableChildsFirst;

    public float enterDelay;
    public float childsTransitionDelay = 0.15f;
    public float exitDelay;

    public override void SetState(bool doEnable)
    {
        hasEntered = doEnable;
        StopAllRoutines();
        foreach (var child in content.Children)
            child.Get<BaseTransition>()?.SetState(doEnable);
        content.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        StopAllRoutines();
        StartRoutine(PlayChildren(doEnable));
    }

    IEnumerator PlayChildren(bool doEnable)
    {
        yield return new WaitSeconds(doEnable ? enterDelay : exitDelay);
        if (doEnable)
            content.SetActive(true);
        var children = new Queue<BaseTransition>(content.Children.Where(static child => child.ActiveSelf)
            .Select(static child => child.Get<BaseTransition>()).OfType<BaseTransition>());
        foreach (var child in children)
        {
            if (setStateFirst)
                child.SetState(!doEnable);
            if (disableChildsFirst && doEnable)
                child.Object.SetActive(false);
        }
        try
        {
            while (children.TryDequeue(out var child))
            {
                child.Object.SetActive(true);
                child.DoTween(doEnable);
                yield return new WaitSeconds(childsTransitionDelay);
            }
        }
        finally
        {
            // after an interruption, elements that weren't played must be activated too
            foreach (var child in children)
                child.Object.SetActive(true);
        }
        if (!doEnable)
            content.SetActive(false);
    }

    /// <summary>Completes an interrupted transition immediately.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        SetState(hasEntered);
    }
}
