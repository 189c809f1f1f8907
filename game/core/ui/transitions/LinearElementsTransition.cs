namespace Vantor;

/// <summary>Plays the transitions of several elements one after another.</summary>
public class LinearElementsTransition : BaseTransition
{
    /// <summary>Parent of the elements that are shown or hidden one after another.</summary>
    public SceneObject content = null!;

    /// <summary>True if all elements start in the same state: hidden before they are shown one after another, and visible before they are hidden.</summary>
    public bool setStateFirst;

    /// <summary>True if each element is deactivated until it is shown.</summary>
    public bool disableChildsFirst;

    /// <summary>Seconds until the first element is shown, and seconds until the first element is hidden.</summary>
    public float enterDelay, exitDelay;

    /// <summary>Seconds from one element to the next.</summary>
    public float childsTransitionDelay = 0.15f;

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

    /// <summary>Plays the transitions of the elements, each <see cref="childsTransitionDelay"/> seconds after the previous one.</summary>
    IEnumerator PlayChildren(bool doEnable)
    {
        yield return new WaitSeconds(doEnable ? enterDelay : exitDelay);
        if (doEnable)
            content.SetActive(true);

        var children = GetChildTransitions();
        PrepareChildren(children, doEnable);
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
            // activates the remaining elements too if the transition was interrupted
            foreach (var child in children)
                child.Object.SetActive(true);
        }

        if (!doEnable)
            content.SetActive(false);
    }

    /// <summary>Puts all elements into the state in which they wait for their transitions.</summary>
    void PrepareChildren(Queue<BaseTransition> children, bool doEnable)
    {
        foreach (var child in children)
        {
            if (setStateFirst)
                child.SetState(!doEnable);
            if (disableChildsFirst && doEnable)
                child.Object.SetActive(false);
        }
    }

    /// <summary>Returns the transitions of all active elements, in the order in which they are played.</summary>
    Queue<BaseTransition> GetChildTransitions()
    {
        var transitions = new Queue<BaseTransition>();
        foreach (var child in content.Children)
        {
            var transition = child.Get<BaseTransition>();
            if (transition is not null && child.IsActiveSelf)
                transitions.Enqueue(transition);
        }

        return transitions;
    }

    /// <summary>Completes an interrupted transition immediately.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        SetState(hasEntered);
    }
}
