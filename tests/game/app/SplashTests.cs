namespace Tests.Game.App;

public sealed class SplashTests : WorldTest
{
    /// <param name="minSeconds">How long the splash screen is shown even if the player touches it.</param>
    /// <param name="maxSeconds">How long it is shown without a touch.</param>
    /// <param name="secondsUntilTouch">When the player touches the screen. -1 if the player doesn't.</param>
    /// <param name="expectedSeconds">When the next scene must be loaded.</param>
    [Theory]
    [InlineData(1, 3, -1, 3)] // without a touch, the screen is shown for its whole time
    [InlineData(1, 3, 0.5f, 1)] // an early touch takes effect after the minimum time
    [InlineData(1, 3, 2, 2)] // a later touch takes effect at once
    [InlineData(2, 1, -1, 2)] // the minimum time is longer than the whole time
    public void Touch_skips_the_splash_screen_after_its_minimum_time(float minSeconds, float maxSeconds, float secondsUntilTouch, int expectedSeconds)
    {
        var loadCount = 0;
        World.Scenes.Register("next", _ => { loadCount++; });
        new SceneObject("splash").Add<SplashScreenBehaviour>(splash =>
        {
            splash.timetoEnableSkip = minSeconds;
            splash.timetoHoldOnTheScreen = maxSeconds;
            splash.sceneName = "next";
        });

        // counts the steps until the next scene is loaded
        var touchStep = (int)(secondsUntilTouch * GameTime.StepsPerSecond);
        var steps = 0;
        for (; loadCount == 0 && steps < 1000; steps++)
        {
            if (steps == touchStep)
                World.Input.AddEvent(new InputEvent(InputKind.PointerDown, Vector2.One));
            StepWorld();
        }

        // the loading itself may take a few steps
        var expectedSteps = expectedSeconds * GameTime.StepsPerSecond;
        Assert.InRange(steps, expectedSteps, expectedSteps + 5);

        // the finger still touches the screen, which must not load the scene again
        StepWorld(300);
        Assert.Equal(1, loadCount);
    }
}
