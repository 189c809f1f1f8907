using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Switches between the views of a scene, and can show a secondary camera in front of them.</summary>
public class CameraManager : Component
{
    public AddressableScriptableReference<RuntimeCurrentCameraScriptable> runtimeCurrentCameraScriptable = new();
    public Dictionary<MyCameraType, CameraEvent> cameraDictionary = [];
    public MyCameraType defaultCamera;

    readonly Listeners listeners = new();
    CameraSwitchInProgress? secondaryCameraTransition;
    TriggerChangeCamera? lastChange;

    /// <summary>The secondary camera that is used instead of the current view's own camera, or null if there is none.</summary>
    public VirtualCamera? activeSecondaryVirtualCamera { get; private set; }

    // several scenes can be loaded, but only the active scene may react to events that switch cameras
    protected override void OnEnabled() =>
        listeners.Add<TriggerChangeCamera>(OnTriggerChangeCamera).Add<TriggerChangeSecondaryVirtualCamera>(OnTriggerChangeSecondaryVirtualCamera);

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnCreated() => SetCamera(defaultCamera, null, 0.5f);

    /// <summary>
    /// Switches to the camera of the given type. If an offset is given, the camera's <see cref="VirtualCamera.ViewShift"/> then changes from its original value
    /// to this offset.
    /// </summary>
    public void SetCamera(MyCameraType cameraType, Vector3? offset, float duration)
    {
        if (cameraType == MyCameraType.NONE)
            return;

        var current = runtimeCurrentCameraScriptable.Value.Data;
        var previous = current.currentCamera;
        if (cameraType != previous)
        {
            if (!cameraDictionary.TryGetValue(cameraType, out var next))
            {
                Log.Error($"{Object} has no camera {cameraType}");
                return;
            }

            if (cameraDictionary.TryGetValue(previous, out var last))
                last.OnActiveCamera(false);
            current.currentCamera = cameraType;
            next.startOffset ??= next.offsetExtension?.ViewShift;
            next.OnActiveCamera(true);
            if (offset is { } target && next.offsetExtension is { } camera)
            {
                camera.ViewShift = next.startOffset!.Value;
                SetCameraOffsetTransition(camera, target, duration);
            }
        }

        Send(new OnChangeCamera(cameraType, previous));
    }

    static void SetCameraOffsetTransition(VirtualCamera camera, Vector3 target, float duration)
    {
        camera.World.Tweens.Kill(camera);
        _ = new ValueTween<Vector3>(camera, () => camera.ViewShift, target, value => camera.ViewShift = value, Vector3.Lerp) { Seconds = duration };
    }

    public void OnTriggerChangeCamera(TriggerChangeCamera e)
    {
        var current = runtimeCurrentCameraScriptable.Value.Data.currentCamera;
        lastChange = e;
        if (e.cameraType == current)
        {
            Send(new OnChangeCamera(current, current));
            e.callbackTransition?.Invoke();
        }
        else
            StartRoutine(CameraTransition(e));
    }

    IEnumerator CameraTransition(TriggerChangeCamera e)
    {
        var isBehindLoading = e.loadingScreenTransition != LoadingScreenType.NONE;
        if (isBehindLoading)
            HelperCore.StartLoading(e.loadingScreenTransition);
        try
        {
            if (isBehindLoading)
            {
                if (e.transitionCamera is { } passing)
                    Send(new TriggerChangeSecondaryVirtualCamera(passing));
                yield return new WaitSeconds(e.transitionTime);
            }

            // gives up if another view was requested during the transition
            if (lastChange != e)
            {
                if (e.transitionCamera is { } left && left == activeSecondaryVirtualCamera)
                    Send(new TriggerChangeSecondaryVirtualCamera());
                yield break;
            }

            Send(new TriggerChangeSecondaryVirtualCamera());
            SetCamera(e.cameraType, e.offset, e.offsetTransitionDuration);
        }
        finally
        {
            // runs the callback and closes the loading screen, even if the scene ends during the transition
            try
            {
                e.callbackTransition?.Invoke();
            }
            finally
            {
                if (isBehindLoading)
                    HelperCore.FinishLoading(e.loadingScreenTransition);
            }
        }
    }

    public void OnTriggerChangeSecondaryVirtualCamera(TriggerChangeSecondaryVirtualCamera e)
    {
        var transition = new CameraSwitchInProgress(e.callbackTransition);
        var running = secondaryCameraTransition;
        secondaryCameraTransition = transition;

        // ends the previous camera change and calls its callback. If the callback requests another camera, that request replaces the current one
        running?.TransitionRoutine?.Stop();
        running?.ReportFinishedOnce();
        if (secondaryCameraTransition == transition)
            transition.TransitionRoutine = StartRoutine(SecondaryCameraTransition(transition, e));
        else
            transition.ReportFinishedOnce();
    }

    IEnumerator SecondaryCameraTransition(CameraSwitchInProgress transition, TriggerChangeSecondaryVirtualCamera e)
    {
        activeSecondaryVirtualCamera.NullIfDestroyed()?.Object.SetActive(false);
        activeSecondaryVirtualCamera = e.secondaryVirtualCamera;
        if (activeSecondaryVirtualCamera is { } camera)
        {
            camera.Object.SetActive(true);
            camera.TargetScreenPosition = e.screenOffset ?? camera.TargetScreenPosition;
        }

        try
        {
            yield return new WaitSeconds(e.transitionTime);
        }
        finally
        {
            if (secondaryCameraTransition == transition)
                secondaryCameraTransition = null;
            transition.ReportFinishedOnce();
        }
    }

    /// <summary>A running blend to or from a secondary camera. The blend calls its callback exactly once, even if a newer blend replaces it.</summary>
    sealed class CameraSwitchInProgress(Action? callback)
    {
        Action? callback = callback;

        public Routine? TransitionRoutine;

        public void ReportFinishedOnce()
        {
            var ended = callback;
            callback = null;
            ended?.Invoke();
        }
    }
}
