using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Switches between the views of a scene, and can show a secondary camera in front of them.</summary>
public class CameraManager : Component
{
    public AddressableScriptableReference<RuntimeCurrentCameraScriptable> runtimeCurrentCameraScriptable = new();
    public Dictionary<MyCameraType, CameraEvent> cameraDictionary = [];
    public MyCameraType defaultCamera;

    readonly Listeners listeners = new();
    RunningTransition? secondaryCameraTransition;

    /// <summary>The latest request for another view. It replaces an earlier one whose transition is still running.</summary>
    TriggerChangeCamera? latestRequest;

    /// <summary>The secondary camera that is used instead of the current view's own camera, or null if there is none.</summary>
    public VirtualCamera? activeSecondaryVirtualCamera { get; private set; }

    // several scenes can be loaded, but only the active scene may react to events that switch cameras
    protected override void OnEnabled() =>
        listeners.Add<TriggerChangeCamera>(OnTriggerChangeCamera).Add<TriggerChangeSecondaryVirtualCamera>(OnTriggerChangeSecondaryVirtualCamera);

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnCreated() => SetCamera(defaultCamera, offset: null, duration: 0.5f);

    /// <summary>
    /// Switches to the camera of the given type. If an offset is given, the camera's <see cref="VirtualCamera.ViewShift"/> then changes from its original value
    /// to this offset.
    /// </summary>
    /// <param name="duration">Seconds until the camera reaches the offset.</param>
    public void SetCamera(MyCameraType cameraType, Vector3? offset, float duration)
    {
        if (cameraType == MyCameraType.NONE)
            return;

        var viewState = runtimeCurrentCameraScriptable.Value.Data;
        var previousType = viewState.currentCamera;
        if (cameraType == previousType)
        {
            Send(new OnChangeCamera(cameraType, previousType));
            return;
        }

        if (!cameraDictionary.TryGetValue(cameraType, out var newView))
        {
            Log.Error($"{Object} has no camera {cameraType}");
            return;
        }

        if (cameraDictionary.TryGetValue(previousType, out var previousView))
            previousView.OnActiveCamera(false);
        viewState.currentCamera = cameraType;

        // stores the original value before an offset changes it for the first time
        newView.startOffset ??= newView.offsetExtension?.ViewShift;
        newView.OnActiveCamera(true);

        if (offset is { } targetOffset && newView.offsetExtension is { } camera)
        {
            camera.ViewShift = newView.startOffset!.Value;
            SetCameraOffsetTransition(camera, targetOffset, duration);
        }

        Send(new OnChangeCamera(cameraType, previousType));
    }

    /// <summary>Moves the camera from its current offset to another one.</summary>
    static void SetCameraOffsetTransition(VirtualCamera camera, Vector3 targetOffset, float duration)
    {
        camera.World.Tweens.Kill(camera);
        _ = new ValueTween<Vector3>(camera, () => camera.ViewShift, targetOffset, value => camera.ViewShift = value, Vector3.Lerp) { Seconds = duration };
    }

    /// <summary>Switches to the requested view. If it is already shown, only informs the listeners and calls the callback.</summary>
    public void OnTriggerChangeCamera(TriggerChangeCamera request)
    {
        latestRequest = request;
        var currentType = runtimeCurrentCameraScriptable.Value.Data.currentCamera;
        var isAlreadyShown = request.cameraType == currentType;
        if (isAlreadyShown)
        {
            Send(new OnChangeCamera(currentType, previousCamera: currentType));
            request.callbackTransition?.Invoke();
            return;
        }

        StartRoutine(CameraTransition(request));
    }

    /// <summary>Switches to the requested view, normally behind a loading screen.</summary>
    IEnumerator CameraTransition(TriggerChangeCamera request)
    {
        var hasLoadingScreen = request.loadingScreenTransition != LoadingScreenType.NONE;
        if (hasLoadingScreen)
            HelperCore.StartLoading(request.loadingScreenTransition);
        try
        {
            if (hasLoadingScreen)
            {
                // wait until the loading screen hides the old view
                if (request.transitionCamera is not null)
                    HelperCore.ShowSecondaryCamera(request.transitionCamera);
                yield return new WaitSeconds(request.transitionTime);
            }

            ShowRequestedView(request);
        }
        finally
        {
            // this is also needed if the scene ends during the transition
            FinishCameraTransition(request, hasLoadingScreen);
        }
    }

    /// <summary>Shows the requested view, unless another one has been requested meanwhile.</summary>
    void ShowRequestedView(TriggerChangeCamera request)
    {
        var isReplaced = latestRequest != request;
        if (isReplaced)
        {
            // this camera is only needed until the view changes
            SwitchOffSecondaryCamera(request.transitionCamera);
            return;
        }

        HelperCore.ReturnToMainCamera();
        SetCamera(request.cameraType, request.offset, request.offsetTransitionDuration);
    }

    /// <summary>Switches off a secondary camera, unless another one has already replaced it.</summary>
    void SwitchOffSecondaryCamera(VirtualCamera? camera)
    {
        if (camera is not null && camera == activeSecondaryVirtualCamera)
            HelperCore.ReturnToMainCamera();
    }

    /// <summary>Calls the callback of the request. Closes the loading screen even if the callback throws.</summary>
    static void FinishCameraTransition(TriggerChangeCamera request, bool hasLoadingScreen)
    {
        try
        {
            request.callbackTransition?.Invoke();
        }
        finally
        {
            if (hasLoadingScreen)
                HelperCore.FinishLoading(request.loadingScreenTransition);
        }
    }

    /// <summary>Switches to the requested secondary camera. If the transition to another one is still running, ends it and calls its callback first.</summary>
    public void OnTriggerChangeSecondaryVirtualCamera(TriggerChangeSecondaryVirtualCamera request)
    {
        var previousTransition = secondaryCameraTransition;
        var newTransition = new RunningTransition(request.callbackTransition);
        secondaryCameraTransition = newTransition;

        // the called method may already have requested another camera
        previousTransition?.EndAndCallCallback();
        var isLatestRequest = secondaryCameraTransition == newTransition;
        if (isLatestRequest)
            newTransition.TransitionRoutine = StartRoutine(SecondaryCameraTransition(newTransition, request));
    }

    /// <summary>Switches to the requested secondary camera, and calls the request's callback after the transition time.</summary>
    IEnumerator SecondaryCameraTransition(RunningTransition transition, TriggerChangeSecondaryVirtualCamera request)
    {
        if (!IsAlreadyShown(request))
            ShowSecondaryCamera(request);

        try
        {
            yield return new WaitSeconds(request.transitionTime);
        }
        finally
        {
            // this also runs if a newer request ends this transition before the time is over
            if (secondaryCameraTransition == transition)
                secondaryCameraTransition = null;
            transition.CallCallbackOnce();
        }
    }

    /// <summary>Returns whether the requested secondary camera is already active and shows its target at the requested place. It needn't move then.</summary>
    bool IsAlreadyShown(TriggerChangeSecondaryVirtualCamera request)
    {
        var current = activeSecondaryVirtualCamera.NullIfDestroyed();
        if (current is null || current != request.secondaryVirtualCamera || !current.Object.IsActiveSelf)
            return false;

        return request.screenOffset is null || request.screenOffset == current.TargetScreenPosition;
    }

    void ShowSecondaryCamera(TriggerChangeSecondaryVirtualCamera request)
    {
        activeSecondaryVirtualCamera.NullIfDestroyed()?.Object.SetActive(false);
        activeSecondaryVirtualCamera = request.secondaryVirtualCamera;
        if (activeSecondaryVirtualCamera is not { } newCamera)
            return;

        // a building's camera needs this position when it is activated and chooses its place
        if (request.screenOffset is { } screenPosition)
            newCamera.TargetScreenPosition = screenPosition;
        newCamera.Object.SetActive(true);
    }

    /// <summary>A running movement to or from a secondary camera. It calls its callback exactly once, even if a newer movement replaces it.</summary>
    sealed class RunningTransition(Action? callback)
    {
        Action? callback = callback;

        public Routine? TransitionRoutine;

        public void EndAndCallCallback()
        {
            TransitionRoutine?.Stop();
            CallCallbackOnce();
        }

        public void CallCallbackOnce()
        {
            // clears the callback first, because it may end this transition again
            var uncalledCallback = callback;
            callback = null;
            uncalledCallback?.Invoke();
        }
    }
}
