namespace Vantor;

/// <summary>Lowers the resolution of the 3D world while the graphics card is too slow, and raises it again when the card has time to spare.</summary>
public class DynamicResolution : Component
{
    const int ScaleRaiseCounterLimit = 360, ScaleRaiseCounterSmallIncrement = 3, ScaleRaiseCounterBigIncrement = 10;
    const double HeadroomThreshold = 0.06, DeltaThreshold = 0.035;
    const float ScaleIncreaseBasis = 0.035f, ScaleIncreaseSmallFactor = 0.25f, ScaleIncreaseBigFactor = 1;
    const float ScaleHeadroomClampMin = 0.1f, ScaleHeadroomClampMax = 0.5f;
    const float MinScaleFactor = 0.6f, MaxScaleFactor = 1;
    const float SECONDS_TO_DROP_DPI = 23, THRESHOLD_SCALE_TO_DROP_DPI = 0.75f, DPI_DROP_STEP = 0.05f, DPI_MININUM_FACTOR = 0.65f;
    const int SCREEN_HEIGHT_THRESHOLD = 640;

    static State SharedState => World.Current.GetSingleton<State>();

    double gpuFrameTime, gpuTimeDelta;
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

    public static void ResetScale()
    {
        SharedState.CurrentScaleFactor = 1;
        SharedState.ApplyScale();
    }

    protected override void OnStarted()
    {
        if (World.Window is not ISceneRenderer { GpuMilliseconds: not null })
            SharedState.SystemEnabled = SharedState.PlatformSupported = false;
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
        for (var isFirst = true; ; isFirst = false)
        {
            yield return WaitEndOfFrame.Instance;
            var secondsPassed = World.Time.ScaledSeconds - lastTime;
            lastTime = World.Time.ScaledSeconds;

            // a minimised window isn't drawn, so the last measured time says nothing about these frames
            if (!SharedState.SystemEnabled || World.Window is not ({ IsMinimised: false } and ISceneRenderer renderer))
                continue;
            if (!isFirst)
                RecordGpuTime(renderer.GpuMilliseconds ?? 0);
            if (FindNewScale(SharedState) is { } scale)
            {
                SharedState.CurrentScaleFactor = Math.Clamp(scale, 0, 1);
                SharedState.ApplyScale();
            }

            LowerPixelDensity(SharedState, secondsPassed);
        }
    }

    void RecordGpuTime(double milliseconds)
    {
        if (gpuFrameTime != 0)
            gpuTimeDelta = milliseconds - gpuFrameTime;
        gpuFrameTime = milliseconds;
    }

    /// <summary>Returns a lower resolution factor if drawing takes too long, or if the drawing time rises too fast.
    /// Returns a higher factor if drawing has been fast for some time, and null in all other cases.</summary>
    float? FindNewScale(State state)
    {
        var desiredTime = state.DesiredFrameTime;
        var headroom = state.DesiredFrameTime - gpuFrameTime;
        if (headroom < 0 || gpuTimeDelta > headroom)
        {
            scaleRaiseCounter = 0;
            return state.CurrentScaleFactor - (float)((headroom < 0 ? -headroom : gpuTimeDelta) / desiredTime);
        }

        if (gpuTimeDelta < 0)
            scaleRaiseCounter += ScaleRaiseCounterBigIncrement;
        else if (headroom > HeadroomThreshold * desiredTime && gpuTimeDelta < DeltaThreshold * desiredTime)
            scaleRaiseCounter += ScaleRaiseCounterSmallIncrement;
        if (scaleRaiseCounter < ScaleRaiseCounterLimit)
            return null;

        scaleRaiseCounter = 0;
        var headroomFraction = Maths.InverseLerp(ScaleHeadroomClampMin, ScaleHeadroomClampMax, (float)(headroom / desiredTime));
        return state.CurrentScaleFactor + ScaleIncreaseBasis * Maths.Lerp(ScaleIncreaseSmallFactor, ScaleIncreaseBigFactor, headroomFraction);
    }

    /// <summary>Lowers the highest possible resolution permanently if a large screen has needed a reduced resolution for too long.</summary>
    void LowerPixelDensity(State state, double secondsPassed)
    {
        if (World.Ui.ScreenSizeInPixels.Y <= SCREEN_HEIGHT_THRESHOLD)
            return;

        state.TimerBelowDPITreshold = state.CurrentScaleFactor <= THRESHOLD_SCALE_TO_DROP_DPI ? state.TimerBelowDPITreshold + secondsPassed : 0;
        if (state.TimerBelowDPITreshold < SECONDS_TO_DROP_DPI)
            return;

        state.TimerBelowDPITreshold = 0;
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
        public double TimerBelowDPITreshold;

        public double DesiredFrameTime => 1000 / DesiredFrameRate;

        public void ApplyScale() =>
            (World.Current.Window as ISceneRenderer)?.ResolutionScale = Maths.Lerp(MinScaleFactor, MaxScaleFactor, CurrentScaleFactor) * PixelDensityFactor;
    }
}
