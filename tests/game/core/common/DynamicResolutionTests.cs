namespace Tests.Game.Core.Common;

public sealed class DynamicResolutionTests : Engine.WorldTest
{
    /// <summary>The time in which a frame should be drawn, for 30 frames per second.</summary>
    const double DesiredMilliseconds = 1000 / 30.0;

    /// <summary>The lowest resolution, as a fraction of the maximum one.</summary>
    const float LowestScale = 0.6f;

    /// <summary>After so many slow seconds, the maximum resolution falls: from 100 % to 95 %, then to 90 %, and so on.</summary>
    const int SecondsUntilNewMaximum = 23;

    readonly HeadlessDevice device = new() { GpuMilliseconds = 0 };

    public DynamicResolutionTests() => World.Window = device;

    /// <summary>Draws frames for which the graphics card needs this time.</summary>
    void DrawFrames(double gpuMilliseconds, int frames)
    {
        device.GpuMilliseconds = gpuMilliseconds;
        StepWorld(frames);
    }

    void DrawSlowFrames(int seconds) => DrawFrames(gpuMilliseconds: 100, frames: seconds * GameTime.StepsPerSecond);

    [Fact]
    public void Resolution_drops_when_frames_are_slow_and_rises_again_slowly()
    {
        new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(gpuMilliseconds: 0, frames: 2);
        Assert.Equal(1, device.ResolutionScale);

        // a frame that takes 10 % too long must lower the resolution by 10 % of the way to the lowest one
        var wayToLowestScale = 1 - LowestScale;
        DrawFrames(gpuMilliseconds: DesiredMilliseconds * 1.1, frames: 1);
        Assert.Equal(1 - 0.1f * wayToLowestScale, device.ResolutionScale, 0.001);

        // after more slow frames, the resolution must be the lowest one
        DrawFrames(gpuMilliseconds: 100, frames: 20);
        Assert.Equal(LowestScale, device.ResolutionScale, 0.001);

        // 100 fast frames must change nothing yet
        DrawFrames(gpuMilliseconds: 10, frames: 100);
        Assert.Equal(LowestScale, device.ResolutionScale, 0.001);

        // after 20 more, the resolution must rise, but only a little
        DrawFrames(gpuMilliseconds: 10, frames: 20);
        Assert.InRange(device.ResolutionScale, LowestScale + 0.003f, LowestScale + 0.015f);

        // without the component, the resolution must be the full one again
        World.Scenes.FindObject("resolution")!.Destroy();
        Assert.Equal(1, device.ResolutionScale);
    }

    [Fact]
    public void Maximum_resolution_is_lowered_permanently_when_a_large_screen_stays_slow()
    {
        // slow frames are drawn with 60 % of the maximum resolution, and this maximum must fall to 95 % after some time
        const float ScaleAfterFall = LowestScale * 0.95f;
        var resolution = new SceneObject("resolution").Add<DynamicResolution>();
        DrawSlowFrames(seconds: SecondsUntilNewMaximum + 1);
        Assert.Equal(ScaleAfterFall, device.ResolutionScale, 0.001);

        // slow frames must not count while the component is disabled
        resolution.Enabled = false;
        DrawSlowFrames(seconds: 30);
        resolution.Enabled = true;
        DrawFrames(gpuMilliseconds: 100, frames: 3);
        Assert.Equal(ScaleAfterFall, device.ResolutionScale, 0.001);

        // however long the game stays slow, the maximum must not fall below 65 %
        DrawSlowFrames(seconds: 9 * SecondsUntilNewMaximum);
        DynamicResolution.Disable(); // from now on, all frames are drawn with the maximum
        Assert.Equal(0.65f, device.ResolutionScale);
        Assert.False(DynamicResolution.IsEnabled());
    }

    [Fact]
    public void Resolution_does_not_change_while_the_window_is_minimised()
    {
        new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(gpuMilliseconds: 10, frames: 3);

        // many slow frames must change nothing while the window is minimised
        device.IsMinimised = true;
        DrawSlowFrames(seconds: SecondsUntilNewMaximum + 1);
        Assert.Equal(1, device.ResolutionScale);

        // when the window is open again, one slow frame must lower the resolution
        device.IsMinimised = false;
        DrawFrames(gpuMilliseconds: 100, frames: 1);
        Assert.InRange(device.ResolutionScale, LowestScale, 0.99f);
    }

    [Fact]
    public void Dynamic_resolution_is_disabled_without_GPU_timings()
    {
        device.GpuMilliseconds = null;
        new SceneObject("resolution").Add<DynamicResolution>();
        StepWorld(5);

        // it can't be enabled again
        DynamicResolution.Enable();
        Assert.False(DynamicResolution.IsSupportedOnPlatform());
        Assert.False(DynamicResolution.IsEnabled());
        Assert.Equal(1f, device.ResolutionScale);
    }
}
