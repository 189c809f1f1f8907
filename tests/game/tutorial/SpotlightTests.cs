using Tests.Engine.Ui;
using Vantor.Effects;

namespace Tests.Game.Tutorial;

public sealed class SpotlightTests : UiTest
{
    [Fact]
    public void Spotlight_does_not_redraw_the_whole_screen_when_its_target_moves()
    {
        ObjectEffectsController.Build(new SceneObject("guidance"));
        var target = AddBox(Screen, "target", new(200, 150));
        new TriggerObjectEffect(new TargetObjectSettingsData { target = new LocalTarget { target = target }, effectSettings = [new FocusEffectSettings()] })
            .DispatchEvent();
        var coming = new LargestQuadRecorder();
        var painter = new LargestQuadRecorder();
        StepWorld(10);
        World.Ui.Renderer.Draw(coming);
        for (var times = 0; times < 2; times++)
        {
            target.LocalPosition = new(400 * times, 100, 0);
            StepWorld(60);
            World.Ui.Renderer.Draw(painter);
            var picture = DrawInterface();
            var spot = target.Rect!.WorldBounds.Centre;
            Assert.True(picture[(int)spot.X, Device.Height - (int)spot.Y].G > picture[20, 20].G && picture[20, 20].A == 255);
        }

        var screen = Device.Width * Device.Height;
        Assert.InRange(coming.LargestQuadArea, screen, 1.1 * screen);

        // after the animation, the interface may only draw the spotlight itself again, and not the whole screen
        Assert.InRange(painter.LargestQuadArea, 200 * 150, 0.1 * screen);
    }

    [Fact]
    public void Tutorial_hand_allocates_no_memory_while_it_follows_a_moving_button()
    {
        ObjectEffectsController.Build(new SceneObject("guidance"));
        var target = AddBox(Screen, "target", new(120, 60));
        var below = AddBox(Screen, "below", new(120, 60));
        target.LocalPosition = Vector3.Zero;
        below.LocalPosition = new(40, -60, 0);
        target.Add<Button>();
        below.Add<Button>();
        new TriggerObjectEffect(new TargetObjectSettingsData { target = new LocalTarget { target = target }, effectSettings = [new HandEffectSettings()] })
            .DispatchEvent();
        StepWorld(10);
        var hand = World.Scenes.Find<HandObjectEffect>()!;
        Assert.NotEqual(0, hand.handContent.Object.LocalEulerAngles.Z);
        Assert.Equal(0, MeasureAllocatedBytes(() =>
        {
            for (var step = 0; step < 20; step++)
            {
                target.LocalPosition += Vector3.UnitX;
                RunFramesWithoutTime(1);
            }
        }));
    }

    [Fact]
    public void Tutorial_balloon_appears_at_its_configured_position_on_the_target()
    {
        ObjectEffectsController.Build(new SceneObject("guidance"));
        var sign = AddBox(Screen, "sign", new(900, 60));
        var effect = new TransformEffect { anchor = new(0, 0.5f), pivot = new(0, 0.5f), offset = new(200, 0) };
        new TriggerObjectEffect(new TargetObjectSettingsData
        {
            target = new LocalTarget { target = sign },
            effectSettings = [new ActionBalloonEffectSettings { transformEffect = effect }],
        }).DispatchEvent();
        StepWorld(60);
        var balloon = World.Scenes.Find<ActionBalloonObjectEffect>()!;
        var offset = new Vector2(balloon.Object.Position.X, balloon.Object.Position.Y) - sign.Rect!.WorldBounds.Min;
        Assert.Equal(100, MathF.Round(offset.X / balloon.controller.canvas.PixelsPerUnit));
        Assert.Equal(30, MathF.Round(offset.Y / balloon.controller.canvas.PixelsPerUnit));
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
