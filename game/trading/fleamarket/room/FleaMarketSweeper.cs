namespace Vantor;

/// <summary>A character who sweeps the lane while the market is closed.</summary>
public sealed class FleaMarketSweeper : Component
{
    ModelView body = null!;
    SceneObject broom = null!;
    float walkedMetres;

    protected override void OnCreated()
    {
        body = new SceneObject("body", Object).Add<ModelView>(static view =>
        {
            view.ModelName = "character_ned";
            view.MovesConstantly = true;
        });

        // the broom turns around the hand that holds it
        broom = new SceneObject("broom", body.Object) { LocalPosition = new(0.46f, 0.75f, 0.13f) };
        broom.AddModel("flea_broom", new(0, -0.73f, 0));
    }

    /// <summary>Lets the character walk slowly on an ellipse, while the broom swings faster.</summary>
    protected override void OnStep()
    {
        const float maxX = 1.2f, maxZ = 0.5f;
        var time = World.Time.AnimationSeconds;
        var (sin, cos) = MathF.SinCos(time * 0.35f);
        var position = new Vector3(maxX * sin, 0, maxZ * cos);

        walkedMetres += Vector3.Distance(position, body.Object.LocalPosition with { Y = 0 });
        var height = body.MoveLegs(walkedMetres);
        body.Object.LocalPosition = position with { Y = height };

        // looks in the direction of the walk
        body.Object.LocalEulerAngles = new(0, MathF.Atan2(maxX * cos, -maxZ * sin) * 180 / MathF.PI, 0);

        var broomSwing = MathF.Sin(time * 3.2f);
        broom.LocalEulerAngles = new(-32 + 4 * broomSwing, 0, 15 * broomSwing);
    }
}
