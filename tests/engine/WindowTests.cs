using Engine.Platform;

namespace Tests.Engine;

public sealed class WindowTests
{
    [Theory]
    [InlineData(1920, 1080, 1, false, 1.125f)]
    [InlineData(3840, 2160, 1, false, 2.25f)]
    [InlineData(3840, 2160, 1, true, 1)]
    [InlineData(2880, 1800, 2, false, 2)]
    [InlineData(1280, 720, 1, true, 0.85f)]
    public void A_window_suits_its_screen(int width, int height, float pixelDensity, bool keepsSize, float expectedScale) =>
        Assert.Equal(expectedScale, WindowDevice.GetWindowScale(new(1280, 720), new(width, height), pixelDensity, keepsSize), 0.001f);
}
