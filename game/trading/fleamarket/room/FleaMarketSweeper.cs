namespace Vantor;

/// <summary>A character who sweeps the lane while the market is closed.</summary>
public sealed class FleaMarketSweeper : Component
{
    SceneObject body = null!, broom = null!;

    protected override void OnCreated()
    {
        body = new SceneObject("body", Object);
        body.Add<ModelView>(static view =>
        {
            view.ModelName = "character_ned";
            view.MovesConstantly = true;
        });

        // the broom turns around the hand that holds it
        broom = new SceneObject("broom", body) { LocalPosition = new(0.46f, 0.75f, 0.13f) };
        broom.AddModel("flea_broom", new(0, -0.73f, 0));
    }

    /// <summary>Lets the character walk to and fro slowly, while the broom swings faster.</summary>
    protected override void OnStep()
    {
        const float maxX = 1.6f, maxZ = 0.5f, maxTurnDegrees = 26;
        var time = World.Time.AnimationSeconds;
        body.LocalPosition = new(maxX * MathF.Sin(time * 0.35f), 0, maxZ * MathF.Cos(time * 0.5f));
        body.LocalEulerAngles = new(0, maxTurnDegrees * MathF.Sin(time * 0.35f + 1), 0);

        var broomSwing = MathF.Sin(time * 3.2f);
        broom.LocalEulerAngles = new(-32 + 4 * broomSwing, 0, 15 * broomSwing);
    }
}
