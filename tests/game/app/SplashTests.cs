namespace Tests.Game.App;

public sealed class SplashTests : WorldTest
{
    /// <param name="secondsUntilTouch">When the player touches the screen. -1 if the player doesn't.</param>
    /// <param name="expectedSteps">How many steps the splash screen is shown. A second has 60 steps.</param>
    [Theory]
    [InlineData(1, 3, -1, 180)]
    [InlineData(1, 3, 0.5f, 60)]
    [InlineData(1, 3, 2, 120)]
    [InlineData(2, 1, -1, 120)]
    public void Touch_skips_the_splash_screen_after_its_minimum_time(float secondsUntilSkippable, float maxSeconds, float secondsUntilTouch, int expectedSteps)
    {
        var loads = 0;
        World.Scenes.Register("next", _ => { loads++; });
        new SceneObject("splash").Add<SplashScreenBehaviour>(splash =>
        {
            splash.timetoEnableSkip = secondsUntilSkippable;
            splash.timetoHoldOnTheScreen = maxSeconds;
            splash.sceneName = "next";
        });

        // counts the steps until the next scene is loaded
        var steps = 0;
        for (; loads == 0 && steps < 1000; steps++)
        {
            // touches the screen at the given time, without lifting the finger
            if (steps == (int)(secondsUntilTouch * 60))
                World.Input.AddEvent(new InputEvent(InputKind.PointerDown, Vector2.One));
            StepWorld();
        }

        Assert.InRange(steps, expectedSteps, expectedSteps + 5);

        // the finger still touches the screen, which must not load the scene again
        StepWorld(300);
        Assert.Equal(1, loads);
    }
}
