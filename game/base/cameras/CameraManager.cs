using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Decides which of a scene's views is shown, and puts a secondary camera in front of them all when asked.</summary>
public class CameraManager : Component
{
    public AddressableScriptableReference<RuntimeCurrentCameraScriptable> runtimeCurrentCameraScriptable = new();
    public Dictionary<MyCameraType, CameraEvent> cameraDictionary = [];
    public MyCameraType defaultCamera;

    readonly Listeners listeners = new();
    Transition? secondaryCameraTransition;
    TriggerChangeCamera? lastChange;

    /// <summary>A change of the secondary camera that is under way. The last one wins; the callback of each runs once, however it ends.</summary>
    sealed class Transition(Action? callback)
    {
        Action? callback = callback;

        public Routine? Routine;

        public void End()
        {
            var ended = callback;
            callback = null;
            ended?.Invoke();
        }
    }

    /// <summary>The camera in front of the current view.</summary>
    public VirtualCamera? activeSecondaryVirtualCamera { get; private set; }

    // of several scenes that stand, the one that is switched on answers
    protected override void OnEnabled() =>
        listeners.Add<TriggerChangeCamera>(OnTriggerChangeCamera).Add<TriggerChangeSecondaryVirtualCamera>(OnTriggerChangeSecondaryVirtualCamera);

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnCreated() => SetCamera(defaultCamera, null, 0.5f);

    /// <summary>Shows a view; with an offset its camera glides there from where it first stood.</summary>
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
            next.startOffset ??= next.offsetExtension?.Shift;
            next.OnActiveCamera(true);
            if (offset is { } target && next.offsetExtension is { } camera)
            {
                camera.Shift = next.startOffset!.Value;
                SetCameraOffsetTransition(camera, target, duration);
            }
        }
        Send(new OnChangeCamera(cameraType, previous));
    }

    static void SetCameraOffsetTransition(VirtualCamera camera, Vector3 target, float duration)
    {
        camera.World.Tweens.Kill(camera);
        _ = new ValueTween<Vector3>(camera, () => camera.Shift, target, value => camera.Shift = value, Vector3.Lerp) { Seconds = duration };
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
            // another view may have been asked for meanwhile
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
            // also when the scene ends meanwhile: nobody waits for ever, and no overlay stays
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
        var transition = new Transition(e.callbackTransition);
        var running = secondaryCameraTransition;
        secondaryCameraTransition = transition;
        // whoever waits for the way that is given up goes on now, and may ask for a camera himself
        running?.Routine?.Stop();
        running?.End();
        if (secondaryCameraTransition == transition)
            transition.Routine = StartRoutine(SecondaryCameraTransition(transition, e));
        else
            transition.End();
    }

    IEnumerator SecondaryCameraTransition(Transition transition, TriggerChangeSecondaryVirtualCamera e)
    {
        activeSecondaryVirtualCamera.OrNone()?.Object.SetActive(false);
        activeSecondaryVirtualCamera = e.secondaryVirtualCamera;
        if (activeSecondaryVirtualCamera is { } camera)
        {
            camera.Object.SetActive(true);
            camera.ScreenPosition = e.screenOffset ?? camera.ScreenPosition;
        }
        try
        {
            yield return new WaitSeconds(e.transitionTime);
        }
        finally
        {
            if (secondaryCameraTransition == transition)
                secondaryCameraTransition = null;
            transition.End();
        }
    }
}
