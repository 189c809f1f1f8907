namespace Vantor;

/// <summary>An item, a piece of trash or a box in a 3D scene. Other items can lie on it or inside it.</summary>
public class ItemView : Component
{
    static readonly Colour bigFiveColor = new(0.929f, 0.486f, 0.192f), collectionColor = new(0, 0.509f, 0.984f);

    const float InspectSpacing = 0.1f, InspectFadeSeconds = 3;

    public RuntimeItemData? itemData;

    /// <summary>The box that contains this item, or null.</summary>
    public ItemView? box;

    /// <summary>The items inside this box.</summary>
    public List<ItemView> boxedItems = [];

    /// <summary>The items that lie directly on this one.</summary>
    public List<ItemView> stackedItems = [];

    /// <summary>The number of items below this one.</summary>
    public int depthAtStack { get; private set; }

    /// <summary>The item on which this one lies, or null.</summary>
    public ItemView? stackParent { get; private set; }

    public bool positioned, alreadyCollected, startedCollecting, alreadyInspected;

    readonly Listeners listeners = new();
    readonly TaskCompletionSource<bool> initializedTCS = new(TaskCreationOptions.RunContinuationsAsynchronously);
    PooledTemplate<HighlightFXParticle>? highlightFXParticlePrefab, unknownFXParticlePrefab;
    PooledTemplate<ScanFXAnimator>? inspectAnimationPrefab;
    HighlightFXParticle? highlightFXParticle, highlightUnknownFXParticle;
    ScanFXAnimator? inspectAnimation;
    ModelView[] models = [];
    bool highlightingByRarity, collectedFromTheStack;
    Tween? fallAnimation;
    Vector3 landingPosition;

    public bool ftueItem => itemData is { ftueItem: true };

    public bool IsBoxWithItem => boxedItems.Count > 0;

    protected override void OnCreated()
    {
        SetRenderer();
        listeners
            .Add<TriggerItemViewHighlight>(_ => EnableHighlight())
            .Add<TriggerAuctionInspect>(_ => EnableHighlight())
            .Add<TriggerAuctionCollect>(_ => EnableHighlight())
            .Add<OnAuctionOpened>(_ => EnableHighlight())
            .Add<OnItemCollected>(OnItemCollected);
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        ReturnEffect(ref highlightFXParticle);
        ReturnEffect(ref highlightUnknownFXParticle);
    }

    /// <summary>Sets the templates of the item's effects.</summary>
    public void Initialize(PooledTemplate<HighlightFXParticle>? highlight, PooledTemplate<ScanFXAnimator> inspect, PooledTemplate<HighlightFXParticle>? unknown)
    {
        highlightFXParticlePrefab = highlight;
        inspectAnimationPrefab = inspect;
        unknownFXParticlePrefab = unknown;
        initializedTCS.TrySetResult(true);
    }

    protected void SetRenderer() => models = [.. Object.GetAllInBranch<ModelView>(withInactive: true)];

    // --- appearance

    /// <summary>Shows an item as normal, dirty or broken, or only as a black outline if it is hidden.</summary>
    public void SetItemData(RuntimeItemData runtimeItemData, bool hidden)
    {
        itemData = runtimeItemData;
        SetMaterial(runtimeItemData.state, hidden, onlyShadow: false);
    }

    /// <param name="onlyShadow">Only used if the item is hidden: true for a grey outline, false for a black one.</param>
    public virtual void SetMaterial(ItemState newStatus, bool hideItem, bool onlyShadow)
    {
        if (models.Length == 0)
            SetRenderer();
        foreach (var model in models)
            model.Look = (hideItem, newStatus) switch
            {
                (true, _) => onlyShadow ? ModelLook.Grey : ModelLook.Hidden,
                (_, ItemState.BROKEN) => ModelLook.Broken,
                (_, ItemState.DIRTY) => ModelLook.Dirty,
                _ => ModelLook.Normal,
            };
    }

    public void SetHide(bool hideItem, bool onlyShadow)
    {
        if (hideItem)
            SetMaterial(ItemState.NORMAL, hideItem: true, onlyShadow);
    }

    public void SetNormal() => SetMaterial(ItemState.NORMAL, hideItem: false, onlyShadow: false);

    /// <param name="rendererOnly">True to change only whether the item is visible, so that a hidden item can still be tapped.</param>
    public void SetVisibility(bool visible, bool rendererOnly)
    {
        if (models.Length == 0)
            SetRenderer();
        foreach (var model in models)
            model.IsVisible = visible;
        if (!rendererOnly && GetCollider() is { } collider)
            collider.Enabled = visible;
    }

    /// <summary>Returns the collider around the whole item.</summary>
    public BoxCollider? GetCollider() => Object.GetInBranch<BoxCollider>(withInactive: true);

    /// <summary>Sets the strength of the item's glow, from 0 to 1.</summary>
    public void SetGlowStrength(float strength)
    {
        foreach (var model in models)
            model.HighlightStrength = strength;
    }

    // --- effects

    /// <summary>Highlights the item if it is part of a collection. Doesn't highlight items inside boxes.</summary>
    public void EnableHighlight()
    {
        if (itemData?.itemConfig?.Data is { } kind && kind.HasCollection() && box is null)
            EnableHighlight(kind.IsBig5() ? bigFiveColor : collectionColor);
    }

    public void EnableHighlight(Colour colour)
    {
        if (highlightFXParticlePrefab is null)
            return;

        highlightFXParticle ??= highlightFXParticlePrefab.Take(Object);
        highlightFXParticle.SetColor(colour);
        highlightFXParticle.SetShapeScale(this);
    }

    public void DisableHighlight() => ReturnEffect(ref highlightFXParticle);

    static void ReturnEffect(ref HighlightFXParticle? effect)
    {
        if (effect is { IsDestroyed: false, Object.IsDestroyed: false })
            effect.Object.ReturnToPool();
        effect = null;
    }

    public void EnableUnknownHighlight() => ShowUnknownHighlight().Forget();

    async Task ShowUnknownHighlight()
    {
        await initializedTCS.Task;
        if (IsDestroyed)
            return;

        highlightUnknownFXParticle ??= unknownFXParticlePrefab!.Take(Object);
        highlightUnknownFXParticle.SetColor(HelperConvertAndFormat.GetUnknownColor());
        highlightUnknownFXParticle.SetShapeScale(this);
    }

    /// <summary>
    /// Plays a scan animation, in which a glowing frame moves over the item. Items of epic or higher rarity that belong to no collection also get a glowing
    /// ring.
    /// </summary>
    public void EnableInspectFeedback(float duration)
    {
        if (GetCollider() is not { } collider || inspectAnimationPrefab is null)
            return;

        inspectAnimation = inspectAnimationPrefab.Take(Object);
        inspectAnimation.RunAnimation(Object, collider.WorldBounds, duration, InspectSpacing);
        if (itemData?.itemConfig?.Data is not { rarity: >= Rarity.EPIC } kind || kind.HasCollection())
            return;

        EnableHighlight(HelperConvertAndFormat.GetRarityColor(kind.rarity));
        highlightingByRarity = true;
    }

    public void DisableInspectFeedback()
    {
        if (inspectAnimation is { } shown)
            inspectAnimationPrefab!.Return(shown, InspectFadeSeconds);
        inspectAnimation = null;
        if (highlightingByRarity)
            DisableHighlight();
        highlightingByRarity = false;
    }

    // --- stacking

    public void AddItemToStack(ItemView itemView)
    {
        itemView.RemoveSelfFromStack();
        stackedItems.Add(itemView);
        itemView.stackParent = this;
        itemView.UpdateStackedDepth(depthAtStack + 1);
    }

    public void RemoveItemFromStack(ItemView itemView)
    {
        stackedItems.Remove(itemView);
        itemView.stackParent = null;
        itemView.UpdateStackedDepth(0);
    }

    void UpdateStackedDepth(int depth)
    {
        depthAtStack = depth;
        foreach (var above in stackedItems)
            above.UpdateStackedDepth(depth + 1);
    }

    public void RemoveSelfFromStack() => stackParent?.RemoveItemFromStack(this);

    public void ResetStack()
    {
        while (stackedItems.Count > 0)
            RemoveItemFromStack(stackedItems[^1]);
    }

    /// <summary>Returns an item at the top of this stack. If there are several, one of them is chosen at random.</summary>
    public ItemView GetItemAtTop() => stackedItems.Count == 0 ? this : RandomUtils.GetRandomFromList(stackedItems).GetItemAtTop();

    /// <summary>Removes the item from its stack. The items above it fall down.</summary>
    public void CollectItemFromStack()
    {
        if (collectedFromTheStack)
            return;

        collectedFromTheStack = true;
        BringStackDown();
        if (stackParent is { } below)
            foreach (var above in stackedItems.ToArray())
                below.AddItemToStack(above);
        RemoveSelfFromStack();
    }

    /// <summary>Lets the items on this one fall to the height at which this one stands. Some don't stand on its top, but lower, such as on a seat.</summary>
    void BringStackDown()
    {
        foreach (var above in stackedItems)
            above.MoveStack(new(0, StandingHeight - above.StandingHeight, 0));
    }

    /// <summary>The item's position. While the item is falling, the position in which it will land.</summary>
    Vector3 RestingPosition => fallAnimation is { IsDone: false } ? landingPosition : Object.Position;

    /// <summary>The height of the item's lowest point in its resting position.</summary>
    float StandingHeight => RestingPosition.Y + (GetCollider() is { } collider ? collider.WorldBounds.Min.Y - Object.Position.Y : 0);

    void MoveStack(Vector3 diff)
    {
        landingPosition = RestingPosition + diff;
        fallAnimation?.Kill();
        fallAnimation = Object.TweenPosition(landingPosition, 0.25f, Ease.QuadIn);
        foreach (var above in stackedItems)
            above.MoveStack(diff);
        foreach (var inside in boxedItems)
            inside.MoveStack(diff);
    }

    void OnItemCollected(OnItemCollected e)
    {
        if (!e.isPlayer || alreadyCollected || itemData is not { } own
            || e.itemView.itemData is not { } collected || collected.itemConfigId != own.itemConfigId)
            return;

        if (e.itemView == this)
            alreadyCollected = true;
        else if (collected != own)
            own.isNew = false;
    }
}

/// <summary>A closed box that can be opened.</summary>
public class BoxAnimationItemView : ItemView
{
    const string BOX_ANIMATION_TRIGGER = "start";

    /// <summary>The parent of the box model.</summary>
    public SceneObject boxParent = null!;
    public Animator animator = null!;
    public SceneObject? spawnedBox;

    public void DoOpenAnimation() => animator.SetTrigger(BOX_ANIMATION_TRIGGER);
}
