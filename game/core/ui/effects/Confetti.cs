namespace Vantor.UI;

/// <summary>Shows coloured pieces of paper that fly up, fall and disappear.</summary>
public sealed class Confetti : Component
{
    const int PieceCount = 54;
    const float DurationSeconds = 3.4f;

    /// <summary>The time in which the pieces that still fall become smaller at the end.</summary>
    const float ShrinkSeconds = 0.6f;

    /// <summary>By how much a piece gets faster downwards in one second, in units of the interface per second.</summary>
    const float Gravity = 620;

    /// <summary>Fraction of its speed that a piece loses to the air in one second.</summary>
    const float Drag = 0.9f;

    static readonly Colour[] colours = [Theme.Red, Theme.Orange, Theme.Green, Theme.Blue, Theme.Violet, Theme.ExperienceColour];

    readonly PaperPieceMotion[] pieceMovements = new PaperPieceMotion[PieceCount];
    SceneObject[] pieces = [];
    float secondsLeft;

    public void Play()
    {
        if (pieces.Length == 0)
            pieces = [.. Enumerable.Range(0, PieceCount).Select(CreatePiece)];

        secondsLeft = DurationSeconds;
        for (var index = 0; index < PieceCount; index++)
        {
            pieceMovements[index] = CreateRandomMotion();
            pieces[index].Rect!.AnchoredPosition = Vector2.Zero;
            pieces[index].SetActive(true);
        }
    }

    /// <summary>Returns a random motion for one piece. It starts upwards, somewhere between left and right.</summary>
    static PaperPieceMotion CreateRandomMotion()
    {
        // 0 is to the right, half of pi straight up, and pi to the left
        var direction = MyRandom.Range(0.12f, 0.88f) * MathF.PI;
        return new()
        {
            Velocity = new Vector2(MathF.Cos(direction), MathF.Sin(direction)) * MyRandom.Range(320f, 980f),
            AngleInDegrees = MyRandom.Range(0f, 360f),
            TurnDegreesPerSecond = MyRandom.Range(-420f, 420f),
            FlutterRadiansPerSecond = MyRandom.Range(4f, 11f),
        };
    }

    SceneObject CreatePiece(int index)
    {
        var isSquare = index % 3 == 0;
        var piece = Object.AddChild("paper").PinAt(Anchor.Centre, size: isSquare ? new(9, 9) : new(13, 7));
        piece.Add<CachedUiLayer>();
        piece.AddBackground(new() { FillColour = colours[index % colours.Length], CornerRadius = 2 });
        return piece;
    }

    protected override void OnStep()
    {
        if (secondsLeft <= 0)
            return;

        secondsLeft -= World.Time.DeltaSeconds;
        var hasEnded = secondsLeft <= 0;
        for (var index = 0; index < PieceCount; index++)
        {
            MovePiece(pieces[index], ref pieceMovements[index]);
            if (hasEnded)
                pieces[index].SetActive(false);
        }
    }

    void MovePiece(SceneObject piece, ref PaperPieceMotion motion)
    {
        var seconds = World.Time.DeltaSeconds;
        motion.Velocity = motion.Velocity * MathF.Pow(1 - Drag, seconds) - new Vector2(0, Gravity * seconds);
        motion.Position += motion.Velocity * seconds;
        motion.AngleInDegrees += motion.TurnDegreesPerSecond * seconds;

        piece.Rect!.AnchoredPosition = motion.Position;
        piece.LocalEulerAngles = new(0, 0, motion.AngleInDegrees);

        // with this changing height, the piece looks as if it turned over again and again
        var height = 0.2f + 0.8f * MathF.Abs(MathF.Sin(secondsLeft * motion.FlutterRadiansPerSecond));
        piece.LocalScale = new Vector3(1, height, 1) * MathF.Min(1, secondsLeft / ShrinkSeconds);
    }

    protected override void OnDisabled()
    {
        secondsLeft = 0;
        foreach (var piece in pieces)
            piece.SetActive(false);
    }

    struct PaperPieceMotion
    {
        public Vector2 Position, Velocity;
        public float AngleInDegrees, TurnDegreesPerSecond, FlutterRadiansPerSecond;
    }
}
