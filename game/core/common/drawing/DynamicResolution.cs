namespace Vantor;

/// <summary>Lowers the resolution of the 3D world while the graphics card is too slow, and raises it again when the card has time to spare.</summary>
public class DynamicResolution : Component
{
    // each fast frame increases a counter; when it reaches the limit, the resolution is raised a little
    const int ScaleRaiseCounterLimit = 360, ScaleRaiseCounterSmallIncrement = 3, ScaleRaiseCounterBigIncrement = 10;

    // fractions of the desired frame time: a frame is fast if more time than this is left, and if its drawing time has risen by less than this
    const double HeadroomThreshold = 0.06, DeltaThreshold = 0.035;

    // the resolution is raised in larger steps if more of the desired frame time is left
    const float ScaleIncreaseBasis = 0.035f, ScaleIncreaseSmallFactor = 0.25f, ScaleIncreaseBigFactor = 1;
    const float ScaleHeadroomClampMin = 0.1f, ScaleHeadroomClampMax = 0.5f;

    // the resolutions at the scale factors 0 and 1, as fractions of the screen's resolution
    const float MinScaleFactor = 0.6f, MaxScaleFactor = 1;

    const float SECONDS_TO_DROP_DPI = 23, THRESHOLD_SCALE_TO_DROP_DPI = 0.75f, DPI_DROP_STEP = 0.05f, DPI_MININUM_FACTOR = 0.65f;

    /// <summary>Only on screens that are higher than this, in pixels, the highest possible resolution can be lowered permanently.</summary>
    const int SCREEN_HEIGHT_THRESHOLD = 640;

    static State SharedState => World.Current.GetSingleton<State>();

    /// <summary>The milliseconds that the graphics card took for the last frame, and by how much this was more than for the frame before.</summary>
    double gpuFrameTime, gpuTimeIncrease;

    int scaleRaiseCounter;

    public static void Enable()
    {
        if (SharedState.PlatformSupported)
            SharedState.SystemEnabled = true;
    }

    /// <summary>Stops adapting the resolution, and restores the highest resolution that is still allowed.</summary>
    public static void Disable()
    {
        if (!SharedState.PlatformSupported)
            return;

        SharedState.SystemEnabled = false;
        ResetScale();
    }

    public static bool IsSupportedOnPlatform() => SharedState.PlatformSupported;

    public static bool IsEnabled() => SharedState.SystemEnabled;

    public static double GetTargetFramerate() => SharedState.DesiredFrameRate;

    public static void SetTargetFramerate(double target)
    {
        SharedState.DesiredFrameRate = target;
        ResetScale();
    }

    public static void ResetScale() => SharedState.SetScale(1);

    protected override void OnStarted()
    {
        var canMeasureTime = World.Window is ISceneRenderer { GpuMilliseconds: not null };
        if (!canMeasureTime)
        {
            SharedState.SystemEnabled = false;
            SharedState.PlatformSupported = false;
        }
    }

    protected override void OnEnabled() => StartRoutine(AdaptResolution());

    protected override void OnDestroyed()
    {
        if (SharedState.SystemEnabled)
            ResetScale();
    }

    /// <summary>After each drawn frame, measures the drawing time and adapts the resolution. The first measurement is ignored.</summary>
    IEnumerator AdaptResolution()
    {
        var lastTime = World.Time.ScaledSeconds;
        var isFirstFrame = true;
        while (true)
        {
            yield return WaitEndOfFrame.Instance;
            var secondsPassed = World.Time.ScaledSeconds - lastTime;
            lastTime = World.Time.ScaledSeconds;

            var renderer = FindActiveRenderer();
            if (renderer is not null && SharedState.SystemEnabled)
            {
                if (!isFirstFrame)
                    RecordGpuTime(renderer.GpuMilliseconds ?? 0);
                AdaptScale(SharedState);
                LowerPixelDensity(SharedState, secondsPassed);
            }

            isFirstFrame = false;
        }
    }

    /// <summary>Returns the renderer of the window. Returns null while the window is minimised: it isn't drawn then, so there is no time to measure.</summary>
    ISceneRenderer? FindActiveRenderer()
    {
        var isVisible = World.Window is { IsMinimised: false };
        return isVisible ? World.Window as ISceneRenderer : null;
    }

    void RecordGpuTime(double milliseconds)
    {
        if (gpuFrameTime != 0)
            gpuTimeIncrease = milliseconds - gpuFrameTime;
        gpuFrameTime = milliseconds;
    }

    /// <summary>Lowers the resolution immediately if drawing takes too long, or will soon take too long. Raises it if drawing has been fast for some
    /// time.</summary>
    void AdaptScale(State state)
    {
        var remainingTime = state.DesiredFrameTime - gpuFrameTime;
        var isTooSlow = remainingTime < 0;

        // the next frame will be too slow if its drawing time rises by as much again
        var isSoonTooSlow = gpuTimeIncrease > remainingTime;
        if (isTooSlow || isSoonTooSlow)
        {
            scaleRaiseCounter = 0;
            var timeToSave = isTooSlow ? -remainingTime : gpuTimeIncrease;
            state.SetScale(state.CurrentScaleFactor - (float)(timeToSave / state.DesiredFrameTime));
            return;
        }

        CountFastFrame(remainingTime, state.DesiredFrameTime);
        if (scaleRaiseCounter >= ScaleRaiseCounterLimit)
        {
            scaleRaiseCounter = 0;
            state.SetScale(state.CurrentScaleFactor + GetScaleIncrease((float)(remainingTime / state.DesiredFrameTime)));
        }
    }

    /// <summary>Increases the counter if the last frame was drawn fast enough for a higher resolution.</summary>
    void CountFastFrame(double remainingTime, double desiredTime)
    {
        var hasBecomeFaster = gpuTimeIncrease < 0;
        var isFastAndSteady = remainingTime > HeadroomThreshold * desiredTime && gpuTimeIncrease < DeltaThreshold * desiredTime;

        if (hasBecomeFaster)
            scaleRaiseCounter += ScaleRaiseCounterBigIncrement;
        else if (isFastAndSteady)
            scaleRaiseCounter += ScaleRaiseCounterSmallIncrement;
    }

    /// <summary>Returns by how much the resolution factor is raised.</summary>
    /// <param name="remainingFraction">The fraction of the desired frame time that drawing hasn't used.</param>
    static float GetScaleIncrease(float remainingFraction)
    {
        var progress = Maths.InverseLerp(ScaleHeadroomClampMin, ScaleHeadroomClampMax, remainingFraction);
        return ScaleIncreaseBasis * Maths.Lerp(ScaleIncreaseSmallFactor, ScaleIncreaseBigFactor, progress);
    }

    /// <summary>
    /// Lowers the pixel density, and so the highest possible resolution, if a large screen has needed a reduced resolution for too long. It never rises again.
    /// </summary>
    void LowerPixelDensity(State state, double secondsPassed)
    {
        var isLargeScreen = World.Ui.ScreenSizeInPixels.Y > SCREEN_HEIGHT_THRESHOLD;
        if (!isLargeScreen)
            return;

        var isResolutionReduced = state.CurrentScaleFactor <= THRESHOLD_SCALE_TO_DROP_DPI;
        state.SecondsAtReducedResolution = isResolutionReduced ? state.SecondsAtReducedResolution + secondsPassed : 0;
        if (state.SecondsAtReducedResolution < SECONDS_TO_DROP_DPI)
            return;

        state.SecondsAtReducedResolution = 0;
        state.PixelDensityFactor = Math.Clamp(state.PixelDensityFactor - DPI_DROP_STEP, DPI_MININUM_FACTOR, 1);
        state.ApplyScale();
    }

    /// <summary>The resolution factors and the settings of DynamicResolution. All scenes share them.</summary>
    sealed class State
    {
        public double DesiredFrameRate = 30;

        /// <summary>The current resolution factor, from 0 (lowest resolution) to 1 (full resolution).</summary>
        public float CurrentScaleFactor = 1;

        /// <summary>Additional resolution factor for large screens. It is lowered if drawing stays too slow, and never raised again.</summary>
        public float PixelDensityFactor = 1;
        public bool SystemEnabled = true, PlatformSupported = true;
        public double SecondsAtReducedResolution;

        /// <summary>The time in which a frame should be drawn, in milliseconds.</summary>
        public double DesiredFrameTime => 1000 / DesiredFrameRate;

        public void SetScale(float scaleFactor)
        {
            CurrentScaleFactor = Math.Clamp(scaleFactor, 0, 1);
            ApplyScale();
        }

        public void ApplyScale() =>
            (World.Current.Window as ISceneRenderer)?.ResolutionScale = Maths.Lerp(MinScaleFactor, MaxScaleFactor, CurrentScaleFactor) * PixelDensityFactor;
    }
}
