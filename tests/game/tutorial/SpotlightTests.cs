using Tests.Engine.Ui;
using Vantor.Effects;

namespace Tests.Game.Tutorial;

public sealed class SpotlightTests : UiTest
{
    /// <summary>Remembers the largest picture that it was asked for.</summary>
    sealed class Meter : IQuadPainter
    {
        readonly HeadlessDevice memory = new();
        public int Largest;

        public ITexture CreateTexture(int width, int height)
        {
            Largest = Math.Max(Largest, width * height);
            return memory.CreateTexture(width, height);
        }

        public void Draw(in Quad quad) { }

        public void SetClip(Box2? area) { }
    }

    [Fact]
    public void The_dark_around_a_spot_is_painted_no_farther_than_the_screen_reaches()
    {
        ObjectEffectsController.Build(new SceneObject("guidance"));
        var target = Box(Screen, "target", new(200, 150));
        new TriggerObjectEffect(new TargetObjectSettingsData { target = new LocalTarget { target = target }, effectSettings = [new FocusEffectSettings()] }).DispatchEvent();
        var painter = new Meter();
        for (var times = 0; times < 2; times++)
        {
            target.LocalPosition = new(400 * times, 100, 0);
            Step(60);
            World.Ui.Composer.Draw(painter);
            var picture = Draw();
            var spot = target.Rect!.World.Centre;
            Assert.True(picture[(int)spot.X, Device.Height - (int)spot.Y].G > picture[20, 20].G && picture[20, 20].A == 255);
        }
        Assert.InRange(painter.Largest, Device.Width * Device.Height, 1.1 * Device.Width * Device.Height);
    }
}
