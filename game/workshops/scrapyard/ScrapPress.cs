namespace Vantor;

/// <summary>
/// The scrapyard's machine. A belt moves an item into a press, which makes it flatter with each blow. Then tools and bricks fall into a crate.
/// </summary>
public sealed class ScrapPress : WorkMachine
{
    const float Beat = 1.6f, Falls = 0.14f, Rests = 0.2f, Flattest = 0.3f, Highest = 1.3f;

    /// <summary>The position where an item is put on the belt, the seconds until it reaches the press, and the width of the belt's slats.</summary>
    const float BeltStart = -0.96f, BeltSeconds = 1.5f, SlatWidth = 0.1f;

    /// <summary>The position where the pressed item falls off the belt, and the seconds until it gets there.</summary>
    const float BeltEnd = 0.86f, LeaveSeconds = 0.4f;

    const int PiecesOfEach = 4;
    const float PieceHeight = 1.1f, PieceFalls = 0.26f, PieceFollows = 0.11f;

    static readonly Vector3 unseen = new(0.0001f);

    static readonly ParticleStyle dust = ParticleStyle.Smoke with { Model = "dust_piece", Burst = 7, Rate = 0, Most = 14, Life = 0.8f, Area = new(0.7f, 0.05f, 0.5f), Speed = new(0, 0.35f, 0.3f), Spread = new(0.9f, 0.2f, 0.5f), Size = new(0.5f, 1.1f, 0) };

    /// <summary>The pieces that can lie in the crate, by material, each with its position.</summary>
    readonly Dictionary<CurrencyType, (SceneObject Piece, Vector3 Home)[]> pieces = [];
    SceneObject ram = null!, belt = null!;
    Particles blow = null!;
    Vector3 size;
    float height;
    int beats = -1;
    bool isDropping;

    protected override string ModelName => "scrap_machine";

    protected override float FindSize => 0.74f;

    protected override void OnCreated()
    {
        base.OnCreated();
        ram = Part("ram");
        belt = Part("belt");
        blow = Effect(dust, 0.05f);
        foreach (var material in (CurrencyType[])[CurrencyType.TOOL, CurrencyType.BRICK])
            pieces[material] = [.. Enumerable.Range(1, PiecesOfEach).Select(number => HoodPart($"{material}{number}".ToLowerInvariant())).Select(static piece => (piece, piece.LocalPosition))];
    }

    protected override void Laid(RuntimeItemData item)
    {
        var find = Find!;
        size = find.Object.LocalScale;
        height = find.Model.Bounds.Max.Y * size.Y;
        find.Look = item.state switch { ItemState.BROKEN => Look.Broken, ItemState.DIRTY => Look.Dirty, _ => Look.Normal };
    }

    protected override void Work(float share)
    {
        var way = Ease.QuadInOut.At(MathF.Min(1, Worked / BeltSeconds));
        var place = BeltStart * (1 - way);
        Find!.Object.LocalPosition = new(place, 0, 0);
        belt.LocalPosition = belt.LocalPosition with { X = place % SlatWidth };
        if (way < 1)
            return;
        // the press begins at its highest point
        var beat = (Worked - BeltSeconds) / Beat + 1 - Falls;
        var phase = beat % 1;
        var squeeze = Maths.Lerp(1, Flattest, share);
        var lowest = Bench.LocalPosition.Y + height * squeeze;
        // the press rests, rises slowly, and falls
        var up = phase < Rests ? 0 : phase < 1 - Falls ? Ease.QuadInOut.At((phase - Rests) / (1 - Falls - Rests)) : 1 - Ease.QuadIn.At((phase - 1 + Falls) / Falls);
        ram.LocalPosition = new(0, Maths.Lerp(MathF.Min(lowest, Highest), Highest, up), 0);
        if ((int)beat == beats)
            return;
        beats = (int)beat;
        if (beats > 0)
            Press(Find, squeeze);
    }

    void Press(ModelView find, float squeeze)
    {
        var wider = 1 + (1 - squeeze) * 0.22f;
        find.Object.LocalScale = size * new Vector3(wider, squeeze, wider);
        blow.Play();
        Object.TweenShake(0.18f, new(0, 0.022f, 0), 12);
    }

    protected override void Changed(bool isFinished)
    {
        ram.LocalPosition = new(0, Highest, 0);
        isDropping = isFinished;
        if (!isFinished || Find is not { } find)
            return;
        // shows the last blow even if the player has paid to finish at once
        Press(find, Flattest);
        find.Object.TweenLocalPosition(new(BeltEnd, 0, 0), LeaveSeconds, Ease.QuadIn);
    }

    /// <summary>Shows how much of a material lies in the crate. A few pieces stand for many.</summary>
    public void Fill(CurrencyType material, int amount)
    {
        for (var index = 0; index < PiecesOfEach; index++)
        {
            var (piece, home) = pieces[material][index];
            World.Tweens.Kill(piece);
            piece.LocalScale = index < amount ? Vector3.One : unseen;
            piece.LocalPosition = home;
            if (!isDropping || index >= amount)
                continue;
            piece.LocalPosition = home + new Vector3(0, PieceHeight, 0);
            piece.LocalScale = unseen;
            var follows = LeaveSeconds + (index * 2 + (material == CurrencyType.BRICK ? 1 : 0)) * PieceFollows;
            piece.TweenScale(Vector3.One, 0.08f, delay: follows);
            piece.TweenLocalPosition(home, PieceFalls, Ease.QuadIn, delay: follows);
        }
        // the pieces fall only once; the bricks are always the last material
        isDropping &= material != CurrencyType.BRICK;
    }
}
