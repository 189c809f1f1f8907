namespace Vantor.UI;

/// <summary>Shows coloured pieces of paper that fly up, fall and disappear.</summary>
public sealed class Confetti : Component
{
    const int Pieces = 54;
    const float Seconds = 3.4f, Gravity = 620, Drag = 0.9f;

    static readonly Colour[] colours = [Theme.Red, Theme.Orange, Theme.Green, Theme.Blue, Theme.Violet, Theme.Experience];

    readonly PaperPiece[] flights = new PaperPiece[Pieces];
    SceneObject[] pieces = [];
    float secondsLeft;

    public void Play()
    {
        if (pieces.Length == 0)
            pieces = [.. Enumerable.Range(0, Pieces).Select(CreatePiece)];
        secondsLeft = Seconds;
        for (var index = 0; index < Pieces; index++)
        {
            var angle = MyRandom.Range(0.12f, 0.88f) * MathF.PI;
            flights[index] = new()
            {
                Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MyRandom.Range(320f, 980f),
                Turn = MyRandom.Range(0f, 360f),
                Spin = MyRandom.Range(-420f, 420f),
                Flutter = MyRandom.Range(4f, 11f),
            };
            pieces[index].SetActive(true);
        }
    }

    SceneObject CreatePiece(int index)
    {
        var piece = Object.Child("paper").PinAt(new(0.5f), new(index % 3 == 0 ? 9 : 13, index % 3 == 0 ? 9 : 7));
        piece.Add<TextureLayer>();
        piece.AddBackground(new() { Fill = colours[index % colours.Length], Radius = 2 });
        return piece;
    }

    protected override void OnStep()
    {
        if (secondsLeft <= 0)
            return;
        var delta = World.Time.Delta;
        secondsLeft -= delta;
        for (var index = 0; index < Pieces; index++)
        {
            ref var flight = ref flights[index];
            flight.Speed = flight.Speed * MathF.Pow(1 - Drag, delta) - new Vector2(0, Gravity * delta);
            flight.Place += flight.Speed * delta;
            flight.Turn += flight.Spin * delta;
            var piece = pieces[index];
            piece.Rect!.AnchoredPosition = flight.Place;
            piece.LocalAngles = new(0, 0, flight.Turn);
            piece.LocalScale = new(1, 0.2f + 0.8f * MathF.Abs(MathF.Sin(secondsLeft * flight.Flutter)), 1);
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

    struct PaperPiece
    {
        public Vector2 Place, Speed;
        public float Turn, Spin, Flutter;
    }
}
