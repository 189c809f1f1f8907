namespace Vantor;

/// <summary>
/// The scrapyard's machine: a belt moves an item into a press, which makes it flatter with each blow. Then tools and bricks fall into a crate.
/// </summary>
public sealed class PressMachine : WorkshopMachine
{
    const float BeatSeconds = 1.6f, FallShare = 0.14f, RestShare = 0.2f, MinHeightShare = 0.3f, TopPosition = 1.3f;

    /// <summary>The position at which an item is put on the belt, relative to the press.</summary>
    const float BeltStart = -0.96f;

    /// <summary>The position at which the pressed item falls off the belt, relative to the press.</summary>
    const float BeltEnd = 0.86f;

    const float BeltSeconds = 1.5f, LeaveSeconds = 0.4f, SlatWidth = 0.1f;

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

    /// <summary>The pieces of each material that can be in the crate, with their positions.</summary>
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
        var itemModel = ItemModel!;
        size = itemModel.Object.LocalScale;
        height = itemModel.Model.Bounds.Max.Y * size.Y;
        itemModel.Look = item.state switch { ItemState.BROKEN => Look.Broken, ItemState.DIRTY => Look.Dirty, _ => Look.Normal };
    }

    protected override void ShowProgress(float progress)
    {
        var beltProgress = Ease.QuadInOut.At(MathF.Min(1, WorkedSeconds / BeltSeconds));
        var position = BeltStart * (1 - beltProgress);
        ItemModel!.Object.LocalPosition = new(position, 0, 0);
        belt.LocalPosition = belt.LocalPosition with { X = position % SlatWidth };
        if (beltProgress < 1)
            return;
        // the press is at its highest point when the item arrives
        var beat = (WorkedSeconds - BeltSeconds) / BeatSeconds + 1 - FallShare;
        var phase = beat % 1;
        var heightFraction = Maths.Lerp(1, MinHeightShare, progress);
        var lowest = ItemParent.LocalPosition.Y + height * heightFraction;
        // the press rests, rises slowly, and falls
        var raisedFraction = phase < RestShare ? 0 : phase < 1 - FallShare ? Ease.QuadInOut.At((phase - RestShare) / (1 - FallShare - RestShare))
            : 1 - Ease.QuadIn.At((phase - 1 + FallShare) / FallShare);
        pressPlate.LocalPosition = new(0, Maths.Lerp(MathF.Min(lowest, TopPosition), TopPosition, raisedFraction), 0);
        if ((int)beat == beats)
            return;
        beats = (int)beat;
        if (beats > 0)
            Press(ItemModel, heightFraction);
    }

    void Press(ModelView itemModel, float heightFraction)
    {
        var widthFactor = 1 + (1 - heightFraction) * 0.22f;
        itemModel.Object.LocalScale = size * new Vector3(widthFactor, heightFraction, widthFactor);
        blow.Play();
        Object.TweenShake(0.18f, new(0, 0.022f, 0), 12);
    }

    protected override void OnStateChanged(bool isFinished)
    {
        pressPlate.LocalPosition = new(0, TopPosition, 0);
        isDropping = isFinished;
        if (!isFinished || ItemModel is not { } itemModel)
            return;
        // shows the last blow even if the player has paid to finish at once
        Press(itemModel, MinHeightShare);
        itemModel.Object.TweenLocalPosition(new(BeltEnd, 0, 0), LeaveSeconds, Ease.QuadIn);
    }

    /// <summary>Shows how much of a material is in the crate. There are only a few pieces for large amounts.</summary>
    public void Fill(CurrencyType material, int amount)
    {
        for (var index = 0; index < PiecesOfEach; index++)
        {
            var (piece, restPosition) = pieces[material][index];
            World.Tweens.Kill(piece);
            piece.LocalScale = index < amount ? Vector3.One : hiddenScale;
            piece.LocalPosition = restPosition;
            if (!isDropping || index >= amount)
                continue;
            piece.LocalPosition = restPosition + new Vector3(0, PieceHeight, 0);
            piece.LocalScale = hiddenScale;
            var delaySeconds = LeaveSeconds + (index * 2 + (material == CurrencyType.BRICK ? 1 : 0)) * PieceFollows;
            piece.TweenScale(Vector3.One, 0.08f, delay: delaySeconds);
            piece.TweenLocalPosition(restPosition, PieceFalls, Ease.QuadIn, delay: delaySeconds);
        }
        // ends the falling animation after the bricks, which are always the last material
        isDropping &= material != CurrencyType.BRICK;
    }
}
