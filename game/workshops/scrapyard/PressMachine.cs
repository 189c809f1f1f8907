namespace Vantor;

/// <summary>
/// The scrapyard's machine. A belt moves an item into a press, which makes it flatter with each blow. Then tools and bricks fall into a crate.
/// </summary>
public sealed class PressMachine : WorkshopMachine
{
    const float BeatSeconds = 1.6f, FallShare = 0.14f, RestShare = 0.2f, MinHeightShare = 0.3f, TopPosition = 1.3f;

    /// <summary>The position where an item is put on the belt, the seconds until it reaches the press, and the width of the belt's slats.</summary>
    const float BeltStart = -0.96f, BeltSeconds = 1.5f, SlatWidth = 0.1f;

    /// <summary>The position where the pressed item falls off the belt, and the seconds until it gets there.</summary>
    const float BeltEnd = 0.86f, LeaveSeconds = 0.4f;

    const int PiecesOfEach = 4;
    const float PieceHeight = 1.1f, PieceFalls = 0.26f, PieceFollows = 0.11f;

    static readonly Vector3 hiddenScale = new(0.0001f);

    static readonly ParticleStyle dust = ParticleStyle.Smoke with
    {
        Model = "dust_piece",
        Burst = 7,
        Rate = 0,
        MaxCount = 14,
        Lifetime = 0.8f,
        Area = new(0.7f, 0.05f, 0.5f),
        Speed = new(0, 0.35f, 0.3f),
        Spread = new(0.9f, 0.2f, 0.5f),
        Size = new(0.5f, 1.1f, 0),
    };

    /// <summary>The pieces that can lie in the crate, by material, each with its position.</summary>
    readonly Dictionary<CurrencyType, (SceneObject Piece, Vector3 Home)[]> pieces = [];
    SceneObject pressPlate = null!, belt = null!;
    ParticleEffect blow = null!;
    Vector3 size;
    float height;
    int beats = -1;
    bool isDropping;

    protected override string ModelName => "scrap_machine";

    protected override float ItemSize => 0.74f;

    protected override void OnCreated()
    {
        base.OnCreated();
        pressPlate = GetPart("ram");
        belt = GetPart("belt");
        blow = AddEffect(dust, 0.05f);
        foreach (var material in (CurrencyType[])[CurrencyType.TOOL, CurrencyType.BRICK])
            pieces[material] = [.. Enumerable.Range(1, PiecesOfEach).Select(number => GetHoodPart($"{material}{number}".ToLowerInvariant()))
                .Select(static piece => (piece, piece.LocalPosition))];
    }

    protected override void OnItemAdded(RuntimeItemData item)
    {
        var find = ItemModel!;
        size = find.Object.LocalScale;
        height = find.Model.Bounds.Max.Y * size.Y;
        find.Look = item.state switch { ItemState.BROKEN => Look.Broken, ItemState.DIRTY => Look.Dirty, _ => Look.Normal };
    }

    protected override void ShowProgress(float share)
    {
        var way = Ease.QuadInOut.At(MathF.Min(1, WorkedSeconds / BeltSeconds));
        var place = BeltStart * (1 - way);
        ItemModel!.Object.LocalPosition = new(place, 0, 0);
        belt.LocalPosition = belt.LocalPosition with { X = place % SlatWidth };
        if (way < 1)
            return;
        // the press begins at its highest point
        var beat = (WorkedSeconds - BeltSeconds) / BeatSeconds + 1 - FallShare;
        var phase = beat % 1;
        var squeeze = Maths.Lerp(1, MinHeightShare, share);
        var lowest = ItemParent.LocalPosition.Y + height * squeeze;
        // the press rests, rises slowly, and falls
        var up = phase < RestShare ? 0 : phase < 1 - FallShare ? Ease.QuadInOut.At((phase - RestShare) / (1 - FallShare - RestShare))
            : 1 - Ease.QuadIn.At((phase - 1 + FallShare) / FallShare);
        pressPlate.LocalPosition = new(0, Maths.Lerp(MathF.Min(lowest, TopPosition), TopPosition, up), 0);
        if ((int)beat == beats)
            return;
        beats = (int)beat;
        if (beats > 0)
            Press(ItemModel, squeeze);
    }

    void Press(ModelView find, float squeeze)
    {
        var wider = 1 + (1 - squeeze) * 0.22f;
        find.Object.LocalScale = size * new Vector3(wider, squeeze, wider);
        blow.Play();
        Object.TweenShake(0.18f, new(0, 0.022f, 0), 12);
    }

    protected override void OnStateChanged(bool isFinished)
    {
        pressPlate.LocalPosition = new(0, TopPosition, 0);
        isDropping = isFinished;
        if (!isFinished || ItemModel is not { } find)
            return;
        // shows the last blow even if the player has paid to finish at once
        Press(find, MinHeightShare);
        find.Object.TweenLocalPosition(new(BeltEnd, 0, 0), LeaveSeconds, Ease.QuadIn);
    }

    /// <summary>Shows how much of a material lies in the crate. A few pieces stand for many.</summary>
    public void Fill(CurrencyType material, int amount)
    {
        for (var index = 0; index < PiecesOfEach; index++)
        {
            var (piece, home) = pieces[material][index];
            World.Tweens.Kill(piece);
            piece.LocalScale = index < amount ? Vector3.One : hiddenScale;
            piece.LocalPosition = home;
            if (!isDropping || index >= amount)
                continue;
            piece.LocalPosition = home + new Vector3(0, PieceHeight, 0);
            piece.LocalScale = hiddenScale;
            var follows = LeaveSeconds + (index * 2 + (material == CurrencyType.BRICK ? 1 : 0)) * PieceFollows;
            piece.TweenScale(Vector3.One, 0.08f, delay: follows);
            piece.TweenLocalPosition(home, PieceFalls, Ease.QuadIn, delay: follows);
        }
        // the pieces fall only once; the bricks are always the last material
        isDropping &= material != CurrencyType.BRICK;
    }
}
