using Tests.Engine.Ui;
using Vantor.Effects;

namespace Tests.Game.Tutorial;

/// <summary>Tests the effects that point the player at an object, without the rest of the game.</summary>
public sealed class SpotlightTests : UiTest
{
    static void ShowEffect(SceneObject target, EffectSettingsBase effect) =>
        new TriggerObjectEffect(new TargetObjectSettingsData { target = new LocalTarget { target = target }, effectSettings = [effect] }).DispatchEvent();

    [Fact]
    public void Spotlight_does_not_redraw_the_whole_screen_when_its_target_moves()
    {
        ObjectEffectsController.Build(new SceneObject("guidance"));

        // makes the whole screen dark, except for the target
        const int targetWidth = 200, targetHeight = 150;
        var target = AddBox(Screen, "target", new(targetWidth, targetHeight));
        ShowEffect(target, new FocusEffectSettings());

        // while the screen is getting dark, the largest image that is drawn must be about as large as the screen
        var screenArea = Device.Width * Device.Height;
        var recorderDuringFade = new LargestQuadRecorder();
        StepWorld(10);
        World.Ui.Renderer.Draw(recorderDuringFade);
        Assert.InRange(recorderDuringFade.LargestQuadArea, screenArea, 1.1 * screenArea);

        // moves the target to two other positions
        var recorderDuringMovement = new LargestQuadRecorder();
        foreach (var position in (Vector3[])[new(0, 100, 0), new(400, 100, 0)])
        {
            target.LocalPosition = position;
            StepWorld(60);
            World.Ui.Renderer.Draw(recorderDuringMovement);
            AssertTargetIsBrighterThanCorner(target);
        }

        // now, only the area around the target may be drawn again, which is much smaller than the screen
        Assert.InRange(recorderDuringMovement.LargestQuadArea, targetWidth * targetHeight, 0.1 * screenArea);
    }

    /// <summary>Checks that the target isn't darkened, unlike the rest of the screen.</summary>
    void AssertTargetIsBrighterThanCorner(SceneObject target)
    {
        var picture = DrawInterface();
        var centre = target.Rect!.WorldBounds.Centre;

        // the rows of a picture are counted from the top, and positions on the screen from the bottom
        var colourOfTarget = picture[(int)centre.X, Device.Height - (int)centre.Y];
        var colourNearCorner = picture[20, 20];
        Assert.True(colourOfTarget.G > colourNearCorner.G);

        // the dark area must not make the picture itself transparent
        Assert.Equal(255, colourNearCorner.A);
    }

    [Fact]
    public void Tutorial_hand_allocates_no_memory_while_it_follows_a_moving_button()
    {
        ObjectEffectsController.Build(new SceneObject("guidance"));

        // creates a button, and another one just below it
        var target = AddBox(Screen, "target", new(120, 60));
        var below = AddBox(Screen, "below", new(120, 60));
        target.LocalPosition = Vector3.Zero;
        below.LocalPosition = new(40, -60, 0);
        target.Add<Button>();
        below.Add<Button>();

        // lets the hand point at the upper button. The hand must be turned, because it would cover the lower button otherwise
        ShowEffect(target, new HandEffectSettings());
        StepWorld(10);
        var hand = World.Scenes.Find<HandObjectEffect>()!;
        Assert.NotEqual(0, hand.handContent.Object.LocalEulerAngles.Z);

        // moves the upper button one unit to the right in each frame
        var allocatedBytes = MeasureAllocatedBytes(() =>
        {
            for (var frame = 0; frame < 20; frame++)
            {
                target.LocalPosition += Vector3.UnitX;
                RunFramesWithoutTime(1);
            }
        });
        Assert.Equal(0, allocatedBytes);
    }

    [Fact]
    public void Tutorial_balloon_appears_at_its_configured_position_on_the_target()
    {
        ObjectEffectsController.Build(new SceneObject("guidance"));

        // places the balloon at the left edge of a sign, in the middle of its height, and moves it to the right by an offset
        const int signHeight = 60, offsetX = 200;
        var sign = AddBox(Screen, "sign", new(900, signHeight));
        var placement = new TransformEffect { anchor = new(0, 0.5f), pivot = new(0, 0.5f), offset = new(offsetX, 0) };
        ShowEffect(sign, new ActionBalloonEffectSettings { transformEffect = placement });
        StepWorld(60);

        // measures how far the balloon is from the sign's lower left corner
        var balloon = World.Scenes.Find<ActionBalloonObjectEffect>()!;
        var distanceInPixels = new Vector2(balloon.Object.Position.X, balloon.Object.Position.Y) - sign.Rect!.WorldBounds.Min;
        var distance = distanceInPixels / balloon.controller.canvas.PixelsPerUnit;

        // offsets in these settings are given in half units
        Assert.Equal(offsetX / 2, MathF.Round(distance.X));
        Assert.Equal(signHeight / 2, MathF.Round(distance.Y));
    }

    /// <summary>A renderer that only remembers the size of the largest image that it should draw.</summary>
    sealed class LargestQuadRecorder : IQuadRenderer
    {
        readonly HeadlessDevice device = new();
        public int LargestQuadArea;

        public ITexture CreateTexture(int width, int height)
        {
            LargestQuadArea = Math.Max(LargestQuadArea, width * height);
            return device.CreateTexture(width, height);
        }

        public void Draw(in TexturedQuad quad) { }

        public void SetClip(Box2? area) { }
    }
}
