namespace Oskel.Transition;

/// <summary>Shows the children of an object one after another, because drawing all of them takes longer than a frame. Each child fades in and grows a little.
/// Hides them together. If one object replaces another, the children of the new one appear when the old one has faded out.</summary>
public class StaggeredTransition : BaseTransition
{
    const float StartScale = 0.85f, GrowSeconds = 0.25f, HideSeconds = 0.12f, SecondsBetweenChildren = 0.03f;

    /// <summary>The children that are being shown one after another.</summary>
    readonly List<CanvasGroup> hiddenChildren = [];

    CanvasGroup Group => field ??= Object.Get<CanvasGroup>() ?? Object.Add<CanvasGroup>();

    public override void SetState(bool doEnable)
    {
        hasEntered = doEnable;
        ShowAllChildren();

        // the object may still be fading out
        World.Tweens.Kill(Group);
        Group.Alpha = 1;
        Group.CatchesTouches = true;
        Object.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;

        if (!doEnable)
        {
            FadeOut();
            return;
        }

        SetState(true);
        HideChildren();
        StartRoutine(nameof(ShowChildrenOneByOne), ShowChildrenOneByOne());
    }

    public override void SkipAnimation()
    {
        if (hasEntered)
            ShowAllChildren();
    }

    void FadeOut()
    {
        hasEntered = false;
        ShowAllChildren();
        Group.CatchesTouches = false;
        Group.TweenAlpha(0, HideSeconds).OnEnd = () => SetState(false);
    }

    /// <summary>Makes the children transparent. Skips children with their own transition, because other code shows them.</summary>
    void HideChildren()
    {
        foreach (var child in Object.Children)
            if (child.Get<BaseTransition>() is null)
                hiddenChildren.Add(child.Get<CanvasGroup>() ?? child.Add<CanvasGroup>());
        foreach (var child in hiddenChildren)
            child.Alpha = 0;
    }

    /// <summary>Shows the hidden children at short intervals. Inactive children take no time, because nothing is drawn for them.</summary>
    IEnumerator ShowChildrenOneByOne()
    {
        yield return new WaitSeconds(HideSeconds);
        foreach (var child in hiddenChildren)
        {
            var isDrawn = child.Object.IsActiveSelf;
            if (isDrawn)
                yield return new WaitSeconds(SecondsBetweenChildren);
            FadeInAndGrow(child);
        }

        hiddenChildren.Clear();
    }

    void FadeInAndGrow(CanvasGroup child)
    {
        var normalScale = child.Object.LocalScale;
        ShowProgress(0);
        this.TweenValue(static () => 0, to: 1, ShowProgress, GrowSeconds, Ease.BackOut, unscaled: true);

        void ShowProgress(float progress)
        {
            child.Object.LocalScale = Maths.Lerp(StartScale, 1, progress) * normalScale;

            // the progress goes a little beyond 1 before the end
            child.Alpha = MathF.Min(1, progress);
        }
    }

    void ShowAllChildren()
    {
        StopAllRoutines();
        World.Tweens.SkipToEnd(this);
        foreach (var child in hiddenChildren)
            child.Alpha = 1;
        hiddenChildren.Clear();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ShowAllChildren();
    }
}
