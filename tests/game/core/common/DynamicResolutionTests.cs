namespace Tests.Game.Core.Common;

public sealed class DynamicResolutionTests : Engine.WorldTest
{
    readonly HeadlessDevice device = new() { GpuMilliseconds = 0 };

    public DynamicResolutionTests() => World.Window = device;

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

        // a frame that takes 10 % too long must lower the resolution by a tenth of its whole range, which is 0.4
        const double DesiredMilliseconds = 100 / 3.0;
        DrawFrames(gpuMilliseconds: DesiredMilliseconds * 1.1, frames: 1);
        Assert.Equal(0.96f, device.ResolutionScale, 0.001);

        // 0.6 is the lowest resolution
        DrawFrames(gpuMilliseconds: 100, frames: 20);
        Assert.Equal(0.6f, device.ResolutionScale, 0.001);

        // the resolution must rise by a small step after 120 fast frames
        DrawFrames(gpuMilliseconds: 10, frames: 100);
        Assert.Equal(0.6f, device.ResolutionScale, 0.001);
        DrawFrames(gpuMilliseconds: 10, frames: 20);
        Assert.InRange(device.ResolutionScale, 0.603f, 0.615f);

        World.Scenes.FindObject("resolution")!.Destroy();
        Assert.Equal(1, device.ResolutionScale);
    }

    [Fact]
    public void Maximum_resolution_is_lowered_permanently_when_a_large_screen_stays_slow()
    {
        // after 23 slow seconds, the maximum must be 5 % lower
        var resolution = new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(gpuMilliseconds: 100, frames: 24 * GameTime.StepsPerSecond);
        Assert.Equal(0.6f * 0.95f, device.ResolutionScale, 0.001);

        // slow frames must not count while the component is disabled
        resolution.Enabled = false;
        DrawFrames(gpuMilliseconds: 100, frames: 30 * GameTime.StepsPerSecond);
        resolution.Enabled = true;
        DrawFrames(gpuMilliseconds: 100, frames: 3);
        Assert.Equal(0.6f * 0.95f, device.ResolutionScale, 0.001);

        // the maximum must never become lower than 65 %, and must stay there when the component is switched off
        DrawFrames(gpuMilliseconds: 100, frames: 9 * 23 * GameTime.StepsPerSecond);
        DynamicResolution.Disable();
        Assert.Equal(0.65f, device.ResolutionScale);
        Assert.False(DynamicResolution.IsEnabled());
    }

    [Fact]
    public void Resolution_does_not_change_while_the_window_is_minimised()
    {
        new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(gpuMilliseconds: 10, frames: 3);
        device.IsMinimised = true;
        DrawFrames(gpuMilliseconds: 100, frames: 24 * GameTime.StepsPerSecond);
        Assert.Equal(1, device.ResolutionScale);

        device.IsMinimised = false;
        DrawFrames(gpuMilliseconds: 100, frames: 1);
        Assert.InRange(device.ResolutionScale, 0.6f, 0.99f);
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
