namespace Oskel.Transition;

/// <summary>Shows the children of an object one after another, one in each frame, because drawing all of them takes longer than a frame. Each child grows a
/// little when it appears. Hides them together.</summary>
public class StaggeredTransition : BaseTransition
{
    const float StartScale = 0.85f, GrowSeconds = 0.2f;

    /// <summary>The children that are being shown one after another.</summary>
    readonly List<CanvasGroup> hiddenChildren = [];

    public override void SetState(bool doEnable)
    {
        hasEntered = doEnable;
        ShowAllChildren();
        Object.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;

        SetState(doEnable);
        if (doEnable)
        {
            HideChildren();
            StartRoutine(nameof(ShowChildrenOneByOne), ShowChildrenOneByOne());
        }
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

    /// <summary>Shows one of the hidden children in each frame. Inactive children take no frame, because nothing is drawn for them.</summary>
    IEnumerator ShowChildrenOneByOne()
    {
        foreach (var child in hiddenChildren)
        {
            var isDrawn = child.Object.IsActiveSelf;
            if (isDrawn)
                yield return null;
            child.Alpha = 1;
            Grow(child.Object);
        }

        hiddenChildren.Clear();
    }

    void Grow(SceneObject child)
    {
        var normalScale = child.LocalScale;
        SetScale(StartScale);
        this.TweenValue(static () => StartScale, to: 1, SetScale, GrowSeconds, Ease.BackOut, unscaled: true);

        void SetScale(float factor) => child.LocalScale = factor * normalScale;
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
