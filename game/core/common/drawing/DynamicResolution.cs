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

    /// <summary>State that all scenes share.</summary>
    sealed class State
    {
        public double DesiredFrameRate = 30;

        /// <summary>From 0 for the lowest resolution to 1 for the full one.</summary>
        public float CurrentScaleFactor = 1;

        /// <summary>Additional factor for large screens. It is only ever lowered.</summary>
        public float DpiFactor = 1;
        public bool SystemEnabled = true, PlatformSupported = true;
        public double TimerBelowDPITreshold;

        public double DesiredFrameTime => 1000 / DesiredFrameRate;

        public void Apply() =>
            (World.Current.Window as IStageRenderer)?.ResolutionScale = Maths.Lerp(MinScaleFactor, MaxScaleFactor, CurrentScaleFactor) * DpiFactor;
    }

    static State Shared => World.Current.GetSingleton<State>();

    double gpuFrameTime, gpuTimeDelta;
    int scaleRaiseCounter;

    public static void Enable()
    {
        if (Shared.PlatformSupported)
            Shared.SystemEnabled = true;
    }

    /// <summary>Stops adapting the resolution, and returns to the full one.</summary>
    public static void Disable()
    {
        if (!Shared.PlatformSupported)
            return;
        Shared.SystemEnabled = false;
        ResetScale();
    }

    public static bool IsSupportedOnPlatform() => Shared.PlatformSupported;

    public static bool IsEnabled() => Shared.SystemEnabled;

    public static double GetTargetFramerate() => Shared.DesiredFrameRate;

    public static void SetTargetFramerate(double target)
    {
        Shared.DesiredFrameRate = target;
        ResetScale();
    }

    public static void ResetScale()
    {
        Shared.CurrentScaleFactor = 1;
        Shared.Apply();
    }

    protected override void OnStarted()
    {
        if (World.Window is not IStageRenderer { GpuMilliseconds: not null })
            Shared.SystemEnabled = Shared.PlatformSupported = false;
    }

    protected override void OnEnabled() => StartRoutine(Watch());

    protected override void OnDestroyed()
    {
        if (Shared.SystemEnabled)
            ResetScale();
    }

    /// <summary>Measures each drawn frame, however many steps the game made for it. The first measurement is ignored.</summary>
    IEnumerator Watch()
    {
        var seen = World.Time.Now;
        for (var isFirst = true; ; isFirst = false)
        {
            yield return WaitEndOfFrame.Instance;
            var passed = World.Time.Now - seen;
            seen = World.Time.Now;
            if (!Shared.SystemEnabled || World.Window is not IStageRenderer painter)
                continue;
            if (!isFirst)
                ReadTime(painter.GpuMilliseconds ?? 0);
            if (FindScale(Shared) is { } scale)
            {
                Shared.CurrentScaleFactor = Math.Clamp(scale, 0, 1);
                Shared.Apply();
            }
            LowerDensity(Shared, passed);
        }
    }

    void ReadTime(double milliseconds)
    {
        if (gpuFrameTime != 0)
            gpuTimeDelta = milliseconds - gpuFrameTime;
        gpuFrameTime = milliseconds;
    }

    /// <summary>Returns a new scale if drawing took too long, is about to, or was fast for long enough. Otherwise returns null.</summary>
    float? FindScale(State shared)
    {
        var (desired, headroom) = (shared.DesiredFrameTime, shared.DesiredFrameTime - gpuFrameTime);
        if (headroom < 0 || gpuTimeDelta > headroom)
        {
            scaleRaiseCounter = 0;
            return shared.CurrentScaleFactor - (float)((headroom < 0 ? -headroom : gpuTimeDelta) / desired);
        }
        if (gpuTimeDelta < 0)
            scaleRaiseCounter += ScaleRaiseCounterBigIncrement;
        else if (headroom > HeadroomThreshold * desired && gpuTimeDelta < DeltaThreshold * desired)
            scaleRaiseCounter += ScaleRaiseCounterSmallIncrement;
        if (scaleRaiseCounter < ScaleRaiseCounterLimit)
            return null;
        scaleRaiseCounter = 0;
        var share = Maths.InverseLerp(ScaleHeadroomClampMin, ScaleHeadroomClampMax, (float)(headroom / desired));
        return shared.CurrentScaleFactor + ScaleIncreaseBasis * Maths.Lerp(ScaleIncreaseSmallFactor, ScaleIncreaseBigFactor, share);
    }

    /// <summary>Lowers the pixel density permanently, if a large screen has needed a low scale for too long.</summary>
    void LowerDensity(State shared, double passed)
    {
        if (World.Ui.ScreenSize.Y <= SCREEN_HEIGHT_THRESHOLD)
            return;
        shared.TimerBelowDPITreshold = shared.CurrentScaleFactor <= THRESHOLD_SCALE_TO_DROP_DPI ? shared.TimerBelowDPITreshold + passed : 0;
        if (shared.TimerBelowDPITreshold < SECONDS_TO_DROP_DPI)
            return;
        shared.TimerBelowDPITreshold = 0;
        shared.DpiFactor = Math.Clamp(shared.DpiFactor - DPI_DROP_STEP, DPI_MININUM_FACTOR, 1);
        shared.Apply();
    }
}
