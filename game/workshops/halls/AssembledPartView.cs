using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>A part of an assembled item, at its place or away from it.</summary>
public class AssembledPartView : Component
{
    public const float BlendSeconds = 0.4f;

    /// <summary>Where a close look has the part on the screen: what is offered for it lies over the lower half.</summary>
    public static readonly Vector2 Focus = new(0.5f, 0.67f);

    const float FADE_DURATION = 0.125f;
    const int CAM_NORMAL_PRIORITY = 10, CAM_FEEDBACK_PRIORITY = 20;

    /// <summary>The size of what isn't there: a model can't be switched off in parts.</summary>
    public static readonly Vector3 Unseen = new(0.0001f);

    /// <summary>The kinds of items that fit here; four wheels stand for one kind.</summary>
    public List<string> partsValidForFeedback = [];

    /// <summary>Shaken when the part hits it.</summary>
    public SceneObject frameRoot = null!;
    public SceneObject partVisual = null!;

    /// <summary>Where the part sits, and where it waits while it is off.</summary>
    public SceneObject partPivot = null!, displacedPartRef = null!;

    /// <summary>What lies over the part, such as a bonnet: it is off until the part is in.</summary>
    public SceneObject? rendererToDisableDuringFeedback;

    /// <summary>Looks at the part from near by.</summary>
    public VirtualCamera partCamera = null!;

    /// <summary>Degrees by which the vehicle turns to show it.</summary>
    public float turn;

    /// <summary>The part counts as mounted, as all do when a model is new.</summary>
    public bool isAssembled { get; set; } = true;

    public bool IsEquivalentPart(string partConfigId) => partsValidForFeedback.Contains(partConfigId);

    public void SetCompletedStatus(bool isCompleted, bool alsoSetVisual)
    {
        isAssembled = isCompleted;
        if (alsoSetVisual)
            SetPartVisualEnabled(isCompleted);
    }

    public void SetPartVisualEnabled(bool doEnable)
    {
        World.Tweens.Kill(partVisual);
        PutAt(partPivot);
        partVisual.LocalScale = doEnable ? partPivot.LocalScale : Unseen;
        Cover(doEnable);
    }

    void Cover(bool isCovered)
    {
        if (rendererToDisableDuringFeedback is not { } cover)
            return;
        World.Tweens.Kill(cover);
        cover.LocalScale = isCovered ? Vector3.One : Unseen;
    }

    void PutAt(SceneObject place)
    {
        partVisual.Position = place.Position;
        partVisual.Rotation = place.Rotation;
    }

    public void SetCameraEnabled(bool doEnable)
    {
        partCamera.Object.SetActive(doEnable);
        if (!doEnable)
            partCamera.Priority = CAM_NORMAL_PRIORITY;
    }

    public bool GetIsCameraEnabled() => partCamera.Object.ActiveSelf;

    /// <summary>From one close look to another the way leads through the dark.</summary>
    /// <param name="focus">Changes the view while nobody sees it.</param>
    public void DoCameraFocusWithFadeFeedback(Action focus) => StartRoutine(RoutineFadeToCamera(focus));

    IEnumerator RoutineFadeToCamera(Action focus)
    {
        HelperCore.StartLoading(LoadingScreenType.FADE_TRANSITION);
        try
        {
            yield return new WaitSeconds(FADE_DURATION);
            partCamera.BlendTime = 0;
            focus();
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.FADE_TRANSITION);
        }
        yield return new WaitSeconds(FADE_DURATION);
        partCamera.BlendTime = BlendSeconds;
    }

    public void DoPositioningFeedback() => StartRoutine(Routine_PositioningFeedback());

    public void DoRemovingFeedback() => StartRoutine(Routine_RemovingFeedback());

    /// <summary>The part flies to its place and hits it.</summary>
    IEnumerator Routine_PositioningFeedback()
    {
        isAssembled = true;
        partCamera.Priority = CAM_FEEDBACK_PRIORITY;
        PutAt(displacedPartRef);
        partVisual.LocalScale = partPivot.LocalScale;
        yield return new WaitSeconds(0.3f);
        partVisual.TweenPosition(partPivot.Position, 0.35f, Ease.BackIn);
        yield return new WaitSeconds(0.35f);
        PutAt(partPivot);
        Shake();
        rendererToDisableDuringFeedback?.TweenScale(Vector3.One, 0.2f, Ease.BackOut);
        yield return new WaitSeconds(0.2f);
    }

    /// <summary>The part is thrown off.</summary>
    IEnumerator Routine_RemovingFeedback()
    {
        isAssembled = false;
        Cover(false);
        Shake();
        partVisual.TweenPosition(displacedPartRef.Position, 0.4f, Ease.BackOut);
        yield return new WaitSeconds(0.6f);
        SetPartVisualEnabled(isAssembled);
    }

    void Shake() => frameRoot.TweenShake(0.15f, new(0.04f, 0, 0.002f), 30);
}
