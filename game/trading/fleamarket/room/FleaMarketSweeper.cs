namespace Vantor;

/// <summary>A character who sweeps the lane while the market is closed. Comes from the left end of the lane, and leaves there again.</summary>
public sealed class FleaMarketSweeper : Component
{
    /// <summary>How far the character walks to the left to be outside the picture, in metres.</summary>
    const float MetresToLaneEnd = 8;
    const float WalkSpeed = 1.5f;

    ModelView body = null!;
    SceneObject broom = null!;
    float walkedMetres, bodyAngle;

    /// <summary>How far the character still is to the left of the place to sweep.</summary>
    float metresFromPlace = MetresToLaneEnd;

    /// <summary>null until <see cref="SetPresent"/> is called for the first time.</summary>
    bool? isPresent;

    protected override void OnCreated()
    {
        body = new SceneObject("body", Object) { IsActiveSelf = false }.Add<ModelView>(static view =>
        {
            view.ModelName = "character_ned";
            view.MovesConstantly = true;
        });

        // the broom turns around the hand that holds it
        var handPosition = new Vector3(0.46f, 0.75f, 0.13f);
        broom = new SceneObject("broom", body.Object) { LocalPosition = handPosition };
        broom.AddModel("flea_broom", new(0, -0.73f, 0));
    }

    /// <summary>Lets the character come or leave. The first call places the character there immediately.</summary>
    public void SetPresent(bool present)
    {
        var isFirstCall = isPresent is null;
        isPresent = present;
        if (!present)
            return;

        // when the player arrives, the character is already sweeping
        if (isFirstCall)
            metresFromPlace = 0;
        body.Object.SetActive(true);
    }

    protected override void OnStep()
    {
        if (!body.Object.IsActiveSelf)
            return;

        ComeOrLeave();
        Walk();

        // the broom swings from side to side, and up and down a little
        var broomSwing = MathF.Sin(World.Time.AnimationSeconds * 3.2f);
        broom.LocalEulerAngles = new(-32 + 4 * broomSwing, 0, 15 * broomSwing);
    }

    /// <summary>Brings the character a little nearer to the place to sweep or, when the market opens, to the end of the lane.</summary>
    void ComeOrLeave()
    {
        var metres = WalkSpeed * World.Time.DeltaSeconds;
        metresFromPlace = isPresent == true ? MathF.Max(0, metresFromPlace - metres) : metresFromPlace + metres;
        if (metresFromPlace > MetresToLaneEnd)
            body.Object.SetActive(false);
    }

    /// <summary>Lets the character walk slowly on an ellipse around the place to sweep. On the way there and back, the whole ellipse moves with the character.
    /// </summary>
    void Walk()
    {
        const float maxX = 1.2f, maxZ = 0.5f;
        var (sin, cos) = MathF.SinCos(World.Time.AnimationSeconds * 0.35f);
        var position = new Vector3(maxX * sin - metresFromPlace, 0, maxZ * cos);

        var way = position - body.Object.LocalPosition with { Y = 0 };
        walkedMetres += way.Length();
        var height = body.MoveLegs(walkedMetres);
        body.Object.LocalPosition = position with { Y = height };

        // turns in the direction of the walk
        if (way != Vector3.Zero)
            bodyAngle = WalkingPeople.TurnTowards(bodyAngle, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI, World.Time.DeltaSeconds);
        body.Object.LocalEulerAngles = new(0, bodyAngle, 0);
    }
}
