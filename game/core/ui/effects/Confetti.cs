namespace Vantor.UI;

/// <summary>Shows coloured pieces of paper that fly up, fall and disappear.</summary>
public sealed class Confetti : Component
{
    const int PieceCount = 54;
    const float DurationSeconds = 3.4f, Gravity = 620, Drag = 0.9f;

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
            var angle = MyRandom.Range(0.12f, 0.88f) * MathF.PI;
            pieceMovements[index] = new()
            {
                Velocity = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MyRandom.Range(320f, 980f),
                AngleInDegrees = MyRandom.Range(0f, 360f),
                TurnDegreesPerSecond = MyRandom.Range(-420f, 420f),
                FlutterRadiansPerSecond = MyRandom.Range(4f, 11f),
            };
            pieces[index].SetActive(true);
        }
    }

    SceneObject CreatePiece(int index)
    {
        var piece = Object.AddChild("paper").PinAt(Anchor.Centre, size: new(index % 3 == 0 ? 9 : 13, index % 3 == 0 ? 9 : 7));
        piece.Add<CachedUiLayer>();
        piece.AddBackground(new() { FillColour = colours[index % colours.Length], CornerRadius = 2 });
        return piece;
    }

    protected override void OnStep()
    {
        if (secondsLeft <= 0)
            return;

        var delta = World.Time.DeltaSeconds;
        secondsLeft -= delta;
        for (var index = 0; index < PieceCount; index++)
        {
            ref var flight = ref pieceMovements[index];
            flight.Velocity = flight.Velocity * MathF.Pow(1 - Drag, delta) - new Vector2(0, Gravity * delta);
            flight.Position += flight.Velocity * delta;
            flight.AngleInDegrees += flight.TurnDegreesPerSecond * delta;
            var piece = pieces[index];
            piece.Rect!.AnchoredPosition = flight.Position;
            piece.LocalEulerAngles = new(0, 0, flight.AngleInDegrees);
            piece.LocalScale = new(1, 0.2f + 0.8f * MathF.Abs(MathF.Sin(secondsLeft * flight.FlutterRadiansPerSecond)), 1);
            if (secondsLeft <= 0)
                piece.SetActive(false);
        }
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
