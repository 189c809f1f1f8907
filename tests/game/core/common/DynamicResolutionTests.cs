namespace Tests.Game.Core.Common;

public sealed class DynamicResolutionTests : Engine.WorldTest
{
    /// <summary>The time in which a frame should be drawn, for 30 frames per second.</summary>
    const double DesiredMilliseconds = 1000 / 30.0;

    /// <summary>The lowest resolution, as a fraction of the screen's full resolution.</summary>
    const float LowestScale = 0.6f;

    /// <summary>After so many slow seconds, the game lowers the highest resolution that it allows.</summary>
    const int SecondsUntilNewMaximum = 23;

    readonly HeadlessDevice device = new() { GpuMilliseconds = 0 };

    public DynamicResolutionTests() => World.Window = device;

    /// <summary>Draws frames for which the graphics card needs this time.</summary>
    void DrawFrames(double gpuMilliseconds, int frames)
    {
        device.GpuMilliseconds = gpuMilliseconds;
        StepWorld(frames);
    }

    [Fact]
    public void Resolution_drops_when_frames_are_slow_and_rises_again_slowly()
    {
        new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(gpuMilliseconds: 0, frames: 2);
        Assert.Equal(1, device.ResolutionScale);

        // a frame that takes 10 % too long must lower the resolution by 10 % of the range between the lowest and the full one
        DrawFrames(gpuMilliseconds: DesiredMilliseconds * 1.1, frames: 1);
        Assert.Equal(1 - 0.1f * (1 - LowestScale), device.ResolutionScale, 0.001);

        // after more slow frames, the resolution must be the lowest one
        DrawFrames(gpuMilliseconds: 100, frames: 20);
        Assert.Equal(LowestScale, device.ResolutionScale, 0.001);

        // 100 fast frames must change nothing yet; after 20 more, the resolution must rise a little
        DrawFrames(gpuMilliseconds: 10, frames: 100);
        Assert.Equal(LowestScale, device.ResolutionScale, 0.001);
        DrawFrames(gpuMilliseconds: 10, frames: 20);
        Assert.InRange(device.ResolutionScale, 0.603f, 0.615f);

        // without the component, the resolution must be the full one again
        World.Scenes.FindObject("resolution")!.Destroy();
        Assert.Equal(1, device.ResolutionScale);
    }

    [Fact]
    public void Maximum_resolution_is_lowered_permanently_when_a_large_screen_stays_slow()
    {
        // the slow frames lead to the lowest resolution; after this time, every resolution must be 5 % lower than before, also the lowest one
        var resolution = new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(gpuMilliseconds: 100, frames: (SecondsUntilNewMaximum + 1) * GameTime.StepsPerSecond);
        Assert.Equal(LowestScale * 0.95f, device.ResolutionScale, 0.001);

        // slow frames must not count while the component is disabled
        resolution.Enabled = false;
        DrawFrames(gpuMilliseconds: 100, frames: 30 * GameTime.StepsPerSecond);
        resolution.Enabled = true;
        DrawFrames(gpuMilliseconds: 100, frames: 3);
        Assert.Equal(LowestScale * 0.95f, device.ResolutionScale, 0.001);

        // draws slow frames for so long that the maximum would fall from 95 % to 50 %
        DrawFrames(gpuMilliseconds: 100, frames: 9 * SecondsUntilNewMaximum * GameTime.StepsPerSecond);

        // without the adaptation, the maximum is used; it must not have become lower than 65 %
        DynamicResolution.Disable();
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
        DrawFrames(gpuMilliseconds: 100, frames: (SecondsUntilNewMaximum + 1) * GameTime.StepsPerSecond);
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
