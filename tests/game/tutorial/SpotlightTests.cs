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

        // while the screen is getting dark, an image of about its size must be drawn
        var screenArea = Device.Width * Device.Height;
        var fade = new LargestImageRecorder();
        StepWorld(10);
        World.Ui.Renderer.Draw(fade);
        Assert.InRange(fade.LargestArea, screenArea, 1.1 * screenArea);

        // when the target moves, only a small image around it may be drawn again
        var movement = new LargestImageRecorder();
        foreach (var position in (Vector3[])[new(0, 100, 0), new(400, 100, 0)])
        {
            target.LocalPosition = position;
            StepWorld(60);
            World.Ui.Renderer.Draw(movement);
            AssertTargetIsBrighterThanCorner(target);
        }

        Assert.InRange(movement.LargestArea, targetWidth * targetHeight, 0.1 * screenArea);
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

        // lets the hand appear and tap the upper button. The hand must be turned, because it would cover the lower button otherwise
        ShowEffect(target, new HandEffectSettings());
        StepWorld(40);
        var hand = World.Scenes.Find<HandObjectEffect>()!;
        Assert.NotEqual(0, hand.handContent.Object.LocalEulerAngles.Z);

        // moves the upper button one unit to the right in each frame. The clock stands still, because it allocates memory itself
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

        // shows the balloon in the middle of a sign's height, 100 units to the right of its left edge. The settings give this distance in half units
        const int signHeight = 60, distanceFromLeftEdge = 100;
        var sign = AddBox(Screen, "sign", new(900, signHeight));
        var middleOfLeftEdge = new Vector2(0, 0.5f);
        var placement = new TransformEffect { anchor = middleOfLeftEdge, pivot = middleOfLeftEdge, offset = new(2 * distanceFromLeftEdge, 0) };
        ShowEffect(sign, new ActionBalloonEffectSettings { transformEffect = placement, dialogueText = new(TextTables.TutorialTableName, "shop_counter") });
        StepWorld(60);

        // measures how far the balloon is from the sign's lower left corner
        var balloon = World.Scenes.Find<ActionBalloonObjectEffect>()!;
        var distanceInPixels = new Vector2(balloon.Object.Position.X, balloon.Object.Position.Y) - sign.Rect!.WorldBounds.Min;
        var distance = distanceInPixels / balloon.controller.canvas.PixelsPerUnit;
        Assert.Equal(distanceFromLeftEdge, MathF.Round(distance.X));
        Assert.Equal(signHeight / 2, MathF.Round(distance.Y));
    }

    /// <summary>A renderer that only remembers the area of the largest image that it should draw.</summary>
    sealed class LargestImageRecorder : IQuadRenderer
    {
        readonly HeadlessDevice device = new();
        public int LargestArea;

        public ITexture CreateTexture(int width, int height)
        {
            LargestArea = Math.Max(LargestArea, width * height);
            return device.CreateTexture(width, height);
        }

        public void Draw(in TexturedQuad quad) { }

        public void SetClip(Box2? area) { }
    }
}
