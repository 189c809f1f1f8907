using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>A part of an assembled item, which is either mounted or removed.</summary>
public class AssembledPartView : Component
{
    public const float BlendSeconds = 0.4f;

    /// <summary>The position of the part on the screen during a close-up. It is in the upper half, because the controls cover the lower one.</summary>
    public static readonly Vector2 ScreenPosition = new(0.5f, 0.67f);

    const float FADE_DURATION = 0.125f;
    const int CAM_NORMAL_PRIORITY = 10, CAM_FEEDBACK_PRIORITY = 20;

    /// <summary>The scale that hides a part, because a single part of a model can't be disabled.</summary>
    public static readonly Vector3 HiddenScale = new(0.0001f);

    /// <summary>The ids of the items that can be mounted here. All four wheels have the same id.</summary>
    public List<string> partsValidForFeedback = [];

    /// <summary>The object that shakes when the part arrives.</summary>
    public SceneObject frameRoot = null!;
    public SceneObject partVisual = null!;

    /// <summary>The place of the mounted part, and the place from which it flies in.</summary>
    public SceneObject partPivot = null!, displacedPartRef = null!;

    /// <summary>A part of the model that covers this one, such as a bonnet. It is hidden until this part is mounted.</summary>
    public SceneObject? rendererToDisableDuringFeedback;

    /// <summary>The camera that shows the part from close by.</summary>
    public VirtualCamera partCamera = null!;

    /// <summary>The degrees by which the vehicle turns to show the part.</summary>
    public float vehicleAngle;

    /// <summary>True if the part is mounted. In a new model, all parts are.</summary>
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
        MoveTo(partPivot);
        partVisual.LocalScale = doEnable ? partPivot.LocalScale : HiddenScale;
        ShowCover(doEnable);
    }

    void ShowCover(bool isCovered)
    {
        if (rendererToDisableDuringFeedback is not { } cover)
            return;
        World.Tweens.Kill(cover);
        cover.LocalScale = isCovered ? Vector3.One : HiddenScale;
    }

    void MoveTo(SceneObject place)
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

    /// <summary>Fades the screen to black while the camera changes from one part to another.</summary>
    /// <param name="focus">Changes the camera while the screen is black.</param>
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

    /// <summary>Lets the part fly to its place, where it shakes the vehicle.</summary>
    IEnumerator Routine_PositioningFeedback()
    {
        isAssembled = true;
        partCamera.Priority = CAM_FEEDBACK_PRIORITY;
        MoveTo(displacedPartRef);
        partVisual.LocalScale = partPivot.LocalScale;
        yield return new WaitSeconds(0.3f);
        partVisual.TweenPosition(partPivot.Position, 0.35f, Ease.BackIn);
        yield return new WaitSeconds(0.35f);
        MoveTo(partPivot);
        Shake();
        rendererToDisableDuringFeedback?.TweenScale(Vector3.One, 0.2f, Ease.BackOut);
        yield return new WaitSeconds(0.2f);
    }

    /// <summary>Throws the part off the vehicle and hides it.</summary>
    IEnumerator Routine_RemovingFeedback()
    {
        isAssembled = false;
        ShowCover(false);
        Shake();
        partVisual.TweenPosition(displacedPartRef.Position, 0.4f, Ease.BackOut);
        yield return new WaitSeconds(0.6f);
        SetPartVisualEnabled(isAssembled);
    }

    void Shake() => frameRoot.TweenShake(0.15f, new(0.04f, 0, 0.002f), 30);
}
