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

    /// <summary>True once the item stands at its final place in the scene.</summary>
    public bool positioned;

    /// <summary>True once the animation that collects the item has begun.</summary>
    public bool startedCollecting;

    /// <summary>True once the player has collected the item.</summary>
    public bool alreadyCollected;

    /// <summary>True once the player has tapped the item to examine it.</summary>
    public bool alreadyInspected;

    readonly Listeners listeners = new();
    readonly TaskCompletionSource<bool> initializedTCS = new(TaskCreationOptions.RunContinuationsAsynchronously);
    PooledTemplate<HighlightFXParticle>? highlightFXParticlePrefab, unknownFXParticlePrefab;
    PooledTemplate<ScanFXAnimator>? inspectAnimationPrefab;
    HighlightFXParticle? highlightFXParticle, highlightUnknownFXParticle;
    ScanFXAnimator? inspectAnimation;
    ModelView[] models = [];

    /// <summary>True while the item is highlighted because of its rarity, which ends together with the scan animation.</summary>
    bool highlightingByRarity;
    bool collectedFromTheStack;
    Tween? fallAnimation;
    Vector3 landingPosition;

    public bool ftueItem => itemData is { ftueItem: true };

    public bool IsBoxWithItem => boxedItems.Count > 0;

    protected override void OnCreated()
    {
        FindModels();

        // EnableHighlight does nothing if the item belongs to no collection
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

    /// <summary>Finds the 3D models of this item.</summary>
    protected void SetRenderer() => models = [.. Object.GetAllInBranch<ModelView>(withInactive: true)];

    void FindModels() => SetRenderer();

    /// <summary>Finds the 3D models of this item, if none have been found yet.</summary>
    void FindModelsIfNeeded()
    {
        if (models.Length == 0)
            FindModels();
    }

    // --- appearance

    /// <summary>Shows an item as normal, dirty or broken, or only as a black outline if it is hidden.</summary>
    public void SetItemData(RuntimeItemData runtimeItemData, bool hidden)
    {
        itemData = runtimeItemData;
        SetMaterial(runtimeItemData.state, hidden, onlyShadow: false);
    }

    /// <summary>Shows the item in the given state, or only its outline if it is hidden.</summary>
    /// <param name="onlyShadow">Only used if the item is hidden: true for a grey outline, false for a black one.</param>
    public virtual void SetMaterial(ItemState newStatus, bool hideItem, bool onlyShadow)
    {
        var outline = onlyShadow ? ModelLook.Grey : ModelLook.Hidden;
        var look = hideItem ? outline : GetLook(newStatus);

        FindModelsIfNeeded();
        foreach (var model in models)
            model.Look = look;
    }

    static ModelLook GetLook(ItemState state) => state switch
    {
        ItemState.BROKEN => ModelLook.Broken,
        ItemState.DIRTY => ModelLook.Dirty,
        _ => ModelLook.Normal,
    };

    /// <summary>Shows only the item's outline. Does nothing if <paramref name="hideItem"/> is false.</summary>
    /// <param name="onlyShadow">True for a grey outline, false for a black one.</param>
    public void SetHide(bool hideItem, bool onlyShadow)
    {
        if (hideItem)
            SetMaterial(ItemState.NORMAL, hideItem: true, onlyShadow);
    }

    /// <summary>Shows the item clean and undamaged.</summary>
    public void SetNormal() => SetMaterial(ItemState.NORMAL, hideItem: false, onlyShadow: false);

    /// <summary>Shows the item, or makes it invisible.</summary>
    /// <param name="rendererOnly">True if an invisible item can still be tapped.</param>
    public void SetVisibility(bool visible, bool rendererOnly)
    {
        FindModelsIfNeeded();
        foreach (var model in models)
            model.IsVisible = visible;

        // an item can't be tapped while its collider is disabled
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
        var kind = itemData?.itemConfig?.Data;
        var isInBox = box is not null;
        if (kind is null || !kind.HasCollection() || isInBox)
            return;

        EnableHighlight(kind.IsBig5() ? bigFiveColor : collectionColor);
    }

    /// <summary>Shows a glowing ring around the item.</summary>
    public void EnableHighlight(Colour colour)
    {
        if (highlightFXParticlePrefab is null)
            return;

        var isNew = highlightFXParticle is null;
        highlightFXParticle ??= highlightFXParticlePrefab.Take(Object);
        highlightFXParticle.SetColor(colour);
        highlightFXParticle.SurroundItem(this);
        if (isNew)
            highlightFXParticle.Grow();
    }

    public void DisableHighlight() => ReturnEffect(ref highlightFXParticle);

    /// <summary>Returns the effect to its pool, unless it was destroyed together with the item.</summary>
    static void ReturnEffect(ref HighlightFXParticle? effect)
    {
        if (effect is { IsDestroyed: false, Object.IsDestroyed: false })
            effect.Object.ReturnToPool();
        effect = null;
    }

    /// <summary>Shows a ring around an item that the player hasn't discovered yet, as soon as <see cref="Initialize"/> has been called.</summary>
    public void EnableUnknownHighlight() => ShowUnknownHighlight().Forget();

    async Task ShowUnknownHighlight()
    {
        // waits until Initialize has set the template of the ring
        await initializedTCS.Task;
        if (IsDestroyed)
            return;

        highlightUnknownFXParticle ??= unknownFXParticlePrefab!.Take(Object);
        highlightUnknownFXParticle.SetColor(HelperConvertAndFormat.GetUnknownColor());
        highlightUnknownFXParticle.SurroundItem(this);
    }

    /// <summary>Plays a scan animation, in which a glowing frame moves over the item. A rare item also gets a glowing ring.</summary>
    /// <param name="duration">The duration of the scan in seconds.</param>
    public void EnableInspectFeedback(float duration)
    {
        var collider = GetCollider();
        if (collider is null || inspectAnimationPrefab is null)
            return;

        inspectAnimation = inspectAnimationPrefab.Take(Object);
        inspectAnimation.RunAnimation(Object, collider.WorldBounds, duration, InspectSpacing);
        HighlightIfRare();
    }

    /// <summary>Highlights an item of epic or higher rarity. Items of collections are already highlighted in another colour.</summary>
    void HighlightIfRare()
    {
        var kind = itemData?.itemConfig?.Data;
        if (kind is null || kind.rarity < Rarity.EPIC || kind.HasCollection())
            return;

        EnableHighlight(HelperConvertAndFormat.GetRarityColor(kind.rarity));
        highlightingByRarity = true;
    }

    /// <summary>Ends the scan animation, and the highlight of a rare item.</summary>
    public void DisableInspectFeedback()
    {
        if (inspectAnimation is not null)
            inspectAnimationPrefab!.Return(inspectAnimation, InspectFadeSeconds);
        inspectAnimation = null;

        if (highlightingByRarity)
            DisableHighlight();
        highlightingByRarity = false;
    }

    // --- stacking

    /// <summary>Registers an item that lies on this one. Doesn't move it.</summary>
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

    /// <summary>Removes all items that lie on this one from its stack.</summary>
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

        BringStackDown(); // lets the items above fall

        // the items above now lie on the item below
        var itemBelow = stackParent;
        foreach (var itemAbove in stackedItems.ToArray())
            itemBelow?.AddItemToStack(itemAbove);
        RemoveSelfFromStack();
    }

    /// <summary>Lets the items on this one fall to the height at which this one stands. Some don't stand on its top, but lower, such as on a seat.</summary>
    void BringStackDown()
    {
        foreach (var above in stackedItems)
        {
            var fallHeight = StandingHeight - above.StandingHeight;
            above.MoveStack(new(0, fallHeight, 0));
        }
    }

    /// <summary>The item's position. While the item is falling, the position in which it will land.</summary>
    Vector3 RestingPosition => fallAnimation is { IsDone: false } ? landingPosition : Object.Position;

    /// <summary>The height of the item's lowest point in its resting position.</summary>
    float StandingHeight
    {
        get
        {
            var collider = GetCollider();
            if (collider is null)
                return RestingPosition.Y;

            var lowestPointBelowOrigin = collider.WorldBounds.Min.Y - Object.Position.Y;
            return RestingPosition.Y + lowestPointBelowOrigin;
        }
    }

    /// <summary>Lets the item fall by an offset, together with all items on it and inside it.</summary>
    void MoveStack(Vector3 offset)
    {
        // for an item that is already falling, RestingPosition is the place where it would have landed
        landingPosition = RestingPosition + offset;
        fallAnimation?.Kill();
        fallAnimation = Object.TweenPosition(landingPosition, seconds: 0.25f, Ease.QuadIn);

        foreach (var itemAbove in stackedItems)
            itemAbove.MoveStack(offset);
        foreach (var itemInside in boxedItems)
            itemInside.MoveStack(offset);
    }

    /// <summary>
    /// Called when any item has been collected. Marks this item as collected, or as no longer new if the player has collected another one of its kind.
    /// </summary>
    void OnItemCollected(OnItemCollected collection)
    {
        var isCollectedByPlayer = collection.isPlayer;
        if (!isCollectedByPlayer || alreadyCollected || itemData is null)
            return;

        if (collection.itemView == this)
        {
            alreadyCollected = true;
            return;
        }

        var collectedItem = collection.itemView.itemData;
        var isSameKind = collectedItem?.itemConfigId == itemData.itemConfigId;
        if (isSameKind && collectedItem != itemData)
            itemData.isNew = false;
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
