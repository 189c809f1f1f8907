namespace Vantor;

/// <summary>Describes a box that will be created in a storage unit, and the items in it.</summary>
public class BoxData(BoxType boxType)
{
    public readonly BoxType boxType = boxType;
    public readonly List<ItemView> itemViews = [];

    public void AddItem(ItemView itemView) => itemViews.Add(itemView);
}

/// <summary>Creates the 3D objects of a storage unit: its items, worthless items between them, and boxes around some of them.</summary>
public class ItemSpawner
{
    const string PLACEHOLDER_ITEM_ADDRESS = "PlaceholderItem", JUNK_KEY = "junk";

    /// <summary>The length of a box's largest side, in metres.</summary>
    const float BoxLength = 0.86f;

    /// <summary>The range for the length of a worthless item's largest side, in metres.</summary>
    static readonly (float Min, float Max) trashLength = (0.4f, 0.6f);

    /// <summary>The name of the car frame's model. This model is too long to stand sideways in a storage unit.</summary>
    const string CarFrameItem = "roadster_frame";

    /// <summary>The suffix of the name of the model that shows the car frame from the front.</summary>
    const string FrontViewSuffix = "-front";

    readonly bool frontCarEnabled = HelperCore.IsFeatureEnabled(FeatureToggle.FRONT_CAR_FTUE);
    readonly DatabaseItemsScriptable databaseItems = GameData.Items;
    readonly SettingsBoxesScriptable settingsBoxes = GameData.Get<SettingsBoxesScriptable>();
    readonly RuntimeGameplayScriptable gameplayScriptable = GameData.Get<RuntimeGameplayScriptable>();

    static World World => World.Current;

    /// <summary>Starts to create the items of all storage units. Returns a list for each unit immediately, which is filled over the next frames.</summary>
    public List<AsyncItemViewList> SpawnItemsForAllUnits(List<List<RuntimeItemData>> auctionUnitsItems,
        int trashItemsPerUnit, float ratioOfBoxesPerUnit, SceneObject parent) =>
        auctionUnitsItems.ConvertAll(items => new AsyncItemViewList(SpawnItems(items, trashItemsPerUnit, ratioOfBoxesPerUnit, parent)));

    /// <summary>
    /// Creates the items of a storage unit, then its worthless items, then its boxes. The returned list also contains the items inside boxes.
    /// </summary>
    public async Task<List<ItemView>> SpawnItems(List<RuntimeItemData> itemsData, int amountOfTrashItems, float ratioOfBoxes, SceneObject parent)
    {
        // builds the models on another thread, so that the game doesn't freeze
        await BackgroundWork.Run(() => ModelLibrary.Shared
            .BuildMeshes(itemsData.Select(static item => item.itemConfigId).Where(ModelLibrary.Shared.ContainsModel).Select(static model => (model, ""))));
        var views = new List<ItemView>();
        var forcedViews = new HashSet<ItemView>();
        foreach (var item in itemsData)
        {
            var view = SpawnItem(item, parent);
            views.Add(view);
            if (gameplayScriptable.Data.forcedItems.Contains(item))
                forcedViews.Add(view);

            // creates only one item in each frame
            await HelperCore.WaitAtLeastOneFrame();
        }

        var boxes = AssignItemsToBoxes(views, ratioOfBoxes, forcedViews);
        if (itemsData.Count != 1)
            foreach (var trashAddress in ChooseTrash(amountOfTrashItems))
            {
                views.Add(SpawnTrashItem(trashAddress, parent));
                await HelperCore.WaitAtLeastOneFrame();
            }

        foreach (var box in boxes)
        {
            // if the box has no model, its items stay visible instead
            if (SpawnBox(box, parent) is { } view)
                views.Add(view);
            await HelperCore.WaitAtLeastOneFrame();
        }

        return views;
    }

    public ItemView SpawnItem(RuntimeItemData itemData, SceneObject parent)
    {
        var address = itemData.itemConfigId;
        if (!ModelLibrary.Shared.ContainsModel(address))
        {
            Log.Warning($"There is no model of the item {address}");
            address = PLACEHOLDER_ITEM_ADDRESS;
        }
        else if (frontCarEnabled && address == CarFrameItem)
            address += FrontViewSuffix;
        var view = ItemModelFactory.BuildItemModel(parent, address, static item => item.Add<ItemView>()).Get<ItemView>()!;
        view.SetItemData(itemData, hidden: false);
        ItemModelFactory.ScaleAndRandomlyTurnItem(view.Object, ItemModelFactory.GetStoredItemLengthInMetres(itemData.Definition.size));
        return view;
    }

    /// <summary>
    /// Chooses different worthless items at random and returns the names of their models. Returns fewer than the given amount if there aren't enough.
    /// </summary>
    string[] ChooseTrash(int amount)
    {
        var trashAddresses = databaseItems.GetAllBoxAndTrashItems()
            .Where(address => !databaseItems.IsBox(address) && ModelLibrary.Shared.ContainsModel(address)).ToArray();
        World.Random.Shuffle(trashAddresses);
        return trashAddresses[..Math.Min(amount, trashAddresses.Length)];
    }

    ItemView SpawnTrashItem(string address, SceneObject parent)
    {
        var view = ItemModelFactory.BuildItemModel(parent, address, static item => item.Add<ItemView>()).Get<ItemView>()!;
        ItemModelFactory.ScaleAndRandomlyTurnItem(view.Object, float.Lerp(trashLength.Min, trashLength.Max, World.Random.NextSingle()));
        ConfigureFakeItem(address, view, isTrash: true);
        return view;
    }

    public BoxAnimationItemView? SpawnBox(BoxData boxData, SceneObject parent)
    {
        var address = databaseItems.GetRandomAddressForBox(boxData.boxType, World.Random);
        if (!ModelLibrary.Shared.ContainsModel(address))
            return null;

        var boxObject = ItemModelFactory.BuildItemModel(parent, address, static item =>
        {
            var view = item.Get<ModelView>()!;
            var animator = item.Add<Animator>()
                .AddState(new("shut"))
                .AddState(new("open", 0.85f) { ShowAtProgress = progress => ShowBoxOpening(view, progress) })
                .AddTransition("shut", "open", static self => self.HasTrigger("start"));
            item.Add<BoxAnimationItemView>(box =>
            {
                box.boxParent = item;
                box.animator = animator;
                box.spawnedBox = item;
            });
        });
        var view = boxObject.Get<BoxAnimationItemView>()!;
        ItemModelFactory.ScaleAndRandomlyTurnItem(boxObject, BoxLength);
        ConfigureFakeItem(address, view, isTrash: false);
        foreach (var item in boxData.itemViews)
        {
            item.box = view;
            view.boxedItems.Add(item);
            item.SetVisibility(visible: false, rendererOnly: true);
        }

        return view;
    }

    /// <summary>Shows a box at one moment of its opening. The box trembles first, then its flaps or its lid open.</summary>
    /// <param name="progress">The progress of the opening, from 0 to 1.</param>
    internal static void ShowBoxOpening(ModelView box, float progress)
    {
        var tremble = progress < 0.45f ? MathF.Sin(progress * 90) * 4 * progress : 0;
        var open = Ease.BackOut.GetProgress(Math.Clamp((progress - 0.45f) / 0.4f, 0, 1));
        box.FindPart("flap_left")?.LocalEulerAngles = new(0, 0, tremble + 115 * open);
        box.FindPart("flap_right")?.LocalEulerAngles = new(0, 0, -tremble - 115 * open);
        box.FindPart("lid")?.LocalEulerAngles = new(-tremble - 95 * open, 0, 0);
    }

    List<BoxData> AssignItemsToBoxes(List<ItemView> itemViews, float ratioOfBoxes, HashSet<ItemView> forcedViews)
    {
        var boxes = new List<BoxData>();
        if (itemViews.Count == 1)
            return boxes;

        if (itemViews.Exists(static view => view.itemData!.isPackedInBox is not null))
        {
            foreach (var packedView in itemViews.Where(static view => view.itemData!.isPackedInBox == true))
            {
                boxes.Add(new(settingsBoxes.Data.boxes
                    .Find(entry => settingsBoxes.Data.CanContainItem(entry.boxType, packedView.itemData!.Definition!, packedView.itemData!.price))
                    ?.boxType ?? BoxType.JUNK));
                boxes[^1].AddItem(packedView);
            }

            return boxes;
        }

        var candidates = settingsBoxes.Data.boxes
            .SelectMany(static entry => Enumerable.Repeat(entry, Math.Max(0, entry.maxBoxes)))
            .Where(static entry => World.Random.NextSingle() < entry.probabilityPerBox).ToArray();
        ItemView[] boxable = [.. itemViews.Where(view => !view.ftueItem && !forcedViews.Contains(view))];
        World.Random.Shuffle(candidates);
        World.Random.Shuffle(boxable);
        var remaining = boxable.ToList();
        var itemsLeftToBox = (int)MathF.Round(itemViews.Count * ratioOfBoxes, MidpointRounding.ToEven);
        foreach (var entry in candidates)
        {
            if (itemsLeftToBox <= 0)
                break;
            var fittingItems = remaining
                .FindAll(view => settingsBoxes.Data.CanContainItem(entry.boxType, view.itemData!.Definition!, view.itemData!.price)).ToArray();
            var maxItems = Math.Min(fittingItems.Length, itemsLeftToBox);
            if (maxItems < entry.minItems)
                continue;
            var count = World.Random.Next(entry.minItems, Math.Min(entry.maxItems, maxItems) + 1);
            World.Random.Shuffle(fittingItems);
            var box = new BoxData(entry.boxType);
            foreach (var view in fittingItems.AsSpan(0, count))
            {
                box.AddItem(view);
                remaining.Remove(view);
            }

            itemsLeftToBox -= count;
            boxes.Add(box);
        }

        return boxes;
    }

    /// <summary>Creates an item record with a value of 0 for a box or a worthless item.</summary>
    void ConfigureFakeItem(string address, ItemView view, bool isTrash)
    {
        view.SetNormal();
        view.itemData = new RuntimeItemData
        {
            itemConfigId = address,
            isTrash = isTrash,
            isBox = databaseItems.IsBox(address),
            appraisalStatus = AppraisalStatus.UNAPPRAISABLE,
            itemConfig = new SettingsItemScriptable(JUNK_KEY) { Data = new ItemData { id = JUNK_KEY, rarity = Rarity.COMMON } },
        };
    }
}
