namespace Vantor;

/// <summary>
/// The scrapyard's machine: a belt moves an item into a press, which makes it flatter with each blow. Then tools and bricks fall into a crate.
/// </summary>
public sealed class ScrapPressMachine : WorkshopMachine
{
    const float SecondsBetweenBlows = 1.6f, FallFraction = 0.14f, RestFraction = 0.2f, MinHeightFraction = 0.3f, PlateTopPosition = 1.3f;

    /// <summary>The x coordinate at which an item is put on the conveyor belt. At 0, the item is in the press.</summary>
    const float BeltStart = -0.96f;

    /// <summary>The x coordinate at which the pressed item falls off the conveyor belt. At 0, the item is in the press.</summary>
    const float BeltEnd = 0.86f;

    const float BeltSeconds = 1.5f, LeaveSeconds = 0.4f, SlatWidth = 0.1f;

    const int PiecesPerMaterial = 4;
    const float PieceDropHeight = 1.1f, PieceDropSeconds = 0.26f, SecondsBetweenPieces = 0.11f;

    static readonly Vector3 hiddenScale = new(0.0001f);

    static readonly ParticleStyle dustStyle = ParticleStyle.Smoke with
    {
        ModelName = "dust_piece",
        ParticlesAtStart = 7,
        ParticlesPerSecond = 0,
        MaxParticleCount = 14,
        LifetimeSeconds = 0.8f,
        StartArea = new(0.7f, 0.05f, 0.5f),
        Speed = new(0, 0.35f, 0.3f),
        SpeedSpread = new(0.9f, 0.2f, 0.5f),
        SizeOverTime = new(0.5f, 1.1f, 0),
    };

    /// <summary>The pieces of each material that can be in the crate, with their positions.</summary>
    readonly Dictionary<CurrencyType, (SceneObject Piece, Vector3 Home)[]> pieces = [];
    SceneObject pressPlate = null!, belt = null!;
    ParticleEffect blowEffect = null!;
    Vector3 itemScale;
    float itemHeight;
    int lastBlowNumber = -1;
    bool arePiecesFalling;

    protected override string ModelName => "scrap_machine";

    protected override float ItemSize => 0.74f;

    protected override void OnCreated()
    {
        base.OnCreated();
        pressPlate = GetMachinePart("ram");
        belt = GetMachinePart("belt");
        blowEffect = AddEffect(dustStyle, 0.05f);
        foreach (var material in (CurrencyType[])[CurrencyType.TOOL, CurrencyType.BRICK])
            pieces[material] = [.. Enumerable.Range(1, PiecesPerMaterial).Select(number => GetHoodPart($"{material}{number}".ToLowerInvariant()))
                .Select(static piece => (piece, piece.LocalPosition))];
    }

    protected override void OnItemAdded(RuntimeItemData item)
    {
        var itemModel = ItemModel!;
        itemScale = itemModel.Object.LocalScale;
        itemHeight = itemModel.Model.Bounds.Max.Y * itemScale.Y;
        itemModel.Look = item.state switch { ItemState.BROKEN => ModelLook.Broken, ItemState.DIRTY => ModelLook.Dirty, _ => ModelLook.Normal };
    }

    protected override void ShowProgress(float progress)
    {
        var beltProgress = Ease.QuadInOut.GetProgress(MathF.Min(1, WorkedSeconds / BeltSeconds));
        var position = BeltStart * (1 - beltProgress);
        ItemModel!.Object.LocalPosition = new(position, 0, 0);
        belt.LocalPosition = belt.LocalPosition with { X = position % SlatWidth };
        if (beltProgress < 1)
            return;

        // the number of blows so far, plus the progress of the next blow as a fraction
        var beat = (WorkedSeconds - BeltSeconds) / SecondsBetweenBlows + 1 - FallFraction;
        var phase = beat % 1;
        var heightFraction = Maths.Lerp(1, MinHeightFraction, progress);
        var lowest = ItemParent.LocalPosition.Y + itemHeight * heightFraction;

        // the press rests, rises slowly, and falls
        var raisedFraction = phase < RestFraction ? 0
            : phase < 1 - FallFraction ? Ease.QuadInOut.GetProgress((phase - RestFraction) / (1 - FallFraction - RestFraction))
            : 1 - Ease.QuadIn.GetProgress((phase - 1 + FallFraction) / FallFraction);
        pressPlate.LocalPosition = new(0, Maths.Lerp(MathF.Min(lowest, PlateTopPosition), PlateTopPosition, raisedFraction), 0);
        if ((int)beat == lastBlowNumber)
            return;

        lastBlowNumber = (int)beat;
        if (lastBlowNumber > 0)
            PressItem(ItemModel, heightFraction);
    }

    void PressItem(ModelView itemModel, float heightFraction)
    {
        var widthFactor = 1 + (1 - heightFraction) * 0.22f;
        itemModel.Object.LocalScale = itemScale * new Vector3(widthFactor, heightFraction, widthFactor);
        blowEffect.Play();
        Object.TweenPositionShake(0.18f, new(0, 0.022f, 0), 12);
    }

    protected override void OnStateChanged(bool isFinished)
    {
        pressPlate.LocalPosition = new(0, PlateTopPosition, 0);
        arePiecesFalling = isFinished;
        if (!isFinished || ItemModel is not { } itemModel)
            return;

        // flattens the item completely, because the player may have paid to skip the rest of the work
        PressItem(itemModel, MinHeightFraction);
        itemModel.Object.TweenLocalPosition(new(BeltEnd, 0, 0), LeaveSeconds, Ease.QuadIn);
    }

    /// <summary>Shows one piece in the crate for each unit of the material, but at most PiecesPerMaterial pieces.</summary>
    public void ShowMaterialInCrate(CurrencyType material, int amount)
    {
        for (var index = 0; index < PiecesPerMaterial; index++)
        {
            var (piece, restPosition) = pieces[material][index];
            World.Tweens.Kill(piece);
            piece.LocalScale = index < amount ? Vector3.One : hiddenScale;
            piece.LocalPosition = restPosition;
            if (!arePiecesFalling || index >= amount)
                continue;
            piece.LocalPosition = restPosition + new Vector3(0, PieceDropHeight, 0);
            piece.LocalScale = hiddenScale;
            var delaySeconds = LeaveSeconds + (index * 2 + (material == CurrencyType.BRICK ? 1 : 0)) * SecondsBetweenPieces;
            piece.TweenScale(Vector3.One, 0.08f, delay: delaySeconds);
            piece.TweenLocalPosition(restPosition, PieceDropSeconds, Ease.QuadIn, delay: delaySeconds);
        }

        // ends the animation of falling pieces after the bricks, because they are the last material that is put into the crate
        arePiecesFalling &= material != CurrencyType.BRICK;
    }
}
