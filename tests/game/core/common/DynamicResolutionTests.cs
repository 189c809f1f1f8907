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
        DrawFrames(0, 2);
        Assert.Equal(1, device.ResolutionScale);

        // draws a frame that takes 10 % too long
        DrawFrames(100 / 3.0 * 1.1, 1);
        Assert.Equal(0.96f, device.ResolutionScale, 0.001);
        DrawFrames(100, 20);
        Assert.Equal(0.6f, device.ResolutionScale, 0.001);
        DrawFrames(10, 100);
        Assert.Equal(0.6f, device.ResolutionScale, 0.001);
        DrawFrames(10, 20);
        Assert.InRange(device.ResolutionScale, 0.603f, 0.615f);
        World.Scenes.FindObject("resolution")!.Destroy();
        Assert.Equal(1, device.ResolutionScale);
    }

    [Fact]
    public void Maximum_resolution_is_lowered_permanently_when_a_large_screen_stays_slow()
    {
        var resolution = new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(100, 60 * 24);
        Assert.Equal(0.6f * 0.95f, device.ResolutionScale, 0.001);

        // draws slow frames while the component is disabled, which must not change the resolution
        resolution.Enabled = false;
        DrawFrames(100, 60 * 30);
        resolution.Enabled = true;
        DrawFrames(100, 3);
        Assert.Equal(0.6f * 0.95f, device.ResolutionScale, 0.001);
        DrawFrames(100, 60 * 23 * 9);
        DynamicResolution.Disable();
        Assert.Equal(0.65f, device.ResolutionScale);
        Assert.False(DynamicResolution.IsEnabled());
    }

    [Fact]
    public void Resolution_does_not_change_while_the_window_is_minimised()
    {
        new SceneObject("resolution").Add<DynamicResolution>();
        DrawFrames(10, 3);
        device.IsMinimised = true;
        DrawFrames(100, 60 * 24);
        Assert.Equal(1, device.ResolutionScale);
        device.IsMinimised = false;
        DrawFrames(100, 1);
        Assert.InRange(device.ResolutionScale, 0.6f, 0.99f);
    }

    [Fact]
    public void Dynamic_resolution_is_disabled_without_GPU_timings()
    {
        device.GpuMilliseconds = null;
        new SceneObject("resolution").Add<DynamicResolution>();
        StepWorld(5);
        DynamicResolution.Enable();
        Assert.False(DynamicResolution.IsSupportedOnPlatform());
        Assert.False(DynamicResolution.IsEnabled());
        Assert.Equal(1f, device.ResolutionScale);
    }
}
