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
    /// <param name="ratioOfBoxesPerUnit">The fraction of the items in each unit that are packed in boxes.</param>
    public List<AsyncItemViewList> SpawnItemsForAllUnits(List<List<RuntimeItemData>> auctionUnitsItems,
        int trashItemsPerUnit, float ratioOfBoxesPerUnit, SceneObject parent) =>
        auctionUnitsItems.ConvertAll(items => new AsyncItemViewList(SpawnItems(items, trashItemsPerUnit, ratioOfBoxesPerUnit, parent)));

    /// <summary>
    /// Creates the items of a storage unit, then its worthless items, then its boxes. The returned list also contains the items inside boxes.
    /// </summary>
    public async Task<List<ItemView>> SpawnItems(List<RuntimeItemData> itemsData, int amountOfTrashItems, float ratioOfBoxes, SceneObject parent)
    {
        await BuildMeshesInBackground(itemsData);

        // creates only one item in each frame
        var views = new List<ItemView>();
        var forcedViews = new HashSet<ItemView>();
        foreach (var item in itemsData)
        {
            var view = SpawnItem(item, parent);
            views.Add(view);
            if (gameplayScriptable.Data.forcedItems.Contains(item))
                forcedViews.Add(view);
            await HelperCore.WaitAtLeastOneFrame();
        }

        var boxes = AssignItemsToBoxes(views, ratioOfBoxes, forcedViews);

        // a single item stands alone in its storage unit
        var trashAddresses = itemsData.Count == 1 ? [] : ChooseTrash(amountOfTrashItems);
        foreach (var trashAddress in trashAddresses)
        {
            views.Add(SpawnTrashItem(trashAddress, parent));
            await HelperCore.WaitAtLeastOneFrame();
        }

        foreach (var box in boxes)
        {
            // if the box has no model, its items stay visible instead
            var boxView = SpawnBox(box, parent);
            if (boxView is not null)
                views.Add(boxView);
            await HelperCore.WaitAtLeastOneFrame();
        }

        return views;
    }

    /// <summary>Builds the models of the items on another thread, so that the game doesn't freeze.</summary>
    static Task BuildMeshesInBackground(List<RuntimeItemData> itemsData)
    {
        var modelNames = itemsData.Select(static item => item.itemConfigId).Where(ModelLibrary.Shared.ContainsModel);
        return BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(modelNames.Select(static model => (Model: model, State: ""))));
    }

    public ItemView SpawnItem(RuntimeItemData itemData, SceneObject parent)
    {
        var modelName = GetItemModelName(itemData.itemConfigId);
        var view = ItemModelFactory.BuildItemModel(parent, modelName, static item => item.Add<ItemView>()).Get<ItemView>()!;
        view.SetItemData(itemData, hidden: false);
        ItemModelFactory.ScaleAndRandomlyTurnItem(view.Object, ItemModelFactory.GetStoredItemLengthInMetres(itemData.Definition.size));
        return view;
    }

    /// <summary>Returns the name of the model that shows an item in a storage unit, or that of a placeholder if the item has no model.</summary>
    string GetItemModelName(string itemConfigId)
    {
        if (!ModelLibrary.Shared.ContainsModel(itemConfigId))
        {
            Log.Warning($"There is no model of the item {itemConfigId}");
            return PLACEHOLDER_ITEM_ADDRESS;
        }

        // another model of the car frame is turned, so that its front faces the door of the storage unit
        var showsCarFromFront = frontCarEnabled && itemConfigId == CarFrameItem;
        return showsCarFromFront ? itemConfigId + FrontViewSuffix : itemConfigId;
    }

    /// <summary>
    /// Chooses different worthless items at random and returns the names of their models. Returns fewer than the given amount if there aren't enough.
    /// </summary>
    string[] ChooseTrash(int amount)
    {
        var trashAddresses = databaseItems.GetAllBoxAndTrashItems()
            .Where(address => !databaseItems.IsBox(address))
            .Where(ModelLibrary.Shared.ContainsModel)
            .ToArray();
        World.Random.Shuffle(trashAddresses);
        return trashAddresses[..Math.Min(amount, trashAddresses.Length)];
    }

    ItemView SpawnTrashItem(string modelName, SceneObject parent)
    {
        var view = ItemModelFactory.BuildItemModel(parent, modelName, static item => item.Add<ItemView>()).Get<ItemView>()!;
        var length = float.Lerp(trashLength.Min, trashLength.Max, World.Random.NextSingle());
        ItemModelFactory.ScaleAndRandomlyTurnItem(view.Object, length);
        MarkAsTrash(view, modelName);
        return view;
    }

    /// <summary>Creates a box and hides the items in it. Returns null if the box has no model.</summary>
    public BoxAnimationItemView? SpawnBox(BoxData boxData, SceneObject parent)
    {
        var modelName = databaseItems.GetRandomAddressForBox(boxData.boxType, World.Random);
        if (!ModelLibrary.Shared.ContainsModel(modelName))
            return null;

        var boxObject = ItemModelFactory.BuildItemModel(parent, modelName, AddBoxComponents);
        var boxView = boxObject.Get<BoxAnimationItemView>()!;
        ItemModelFactory.ScaleAndRandomlyTurnItem(boxObject, BoxLength);
        MarkAsBox(boxView, modelName);

        foreach (var item in boxData.itemViews)
            HideInBox(item, boxView);
        return boxView;
    }

    static void HideInBox(ItemView item, BoxAnimationItemView box)
    {
        item.box = box;
        box.boxedItems.Add(item);
        item.SetVisibility(visible: false, rendererOnly: true);
    }

    /// <summary>Adds the animation that opens a box, and the component that collects its items.</summary>
    static void AddBoxComponents(SceneObject box)
    {
        var modelView = box.Get<ModelView>()!;
        var animator = box.Add<Animator>()
            .AddState(new("shut"))
            .AddState(new("open", Seconds: 0.85f) { ShowAtProgress = progress => ShowBoxOpening(modelView, progress) })
            .AddTransition("shut", "open", static self => self.HasTrigger("start"));
        box.Add<BoxAnimationItemView>(boxView =>
        {
            boxView.animator = animator;

            // the box and its model are the same object
            boxView.boxParent = box;
            boxView.spawnedBox = box;
        });
    }

    /// <summary>Shows a box at one moment of its opening. The box trembles first, then its flaps or its lid open.</summary>
    /// <param name="progress">The progress of the opening, from 0 to 1.</param>
    internal static void ShowBoxOpening(ModelView box, float progress)
    {
        const float trembleEnd = 0.4f, openingLength = 0.55f;
        const float trembleSpeed = 90, maxTrembleDegrees = 4, openFlapDegrees = 115, openLidDegrees = 95;

        // the box trembles more and more until it opens
        var trembleDegrees = 0f;
        if (progress < trembleEnd)
            trembleDegrees = MathF.Sin(progress * trembleSpeed) * maxTrembleDegrees * progress;

        var openingProgress = Math.Clamp((progress - trembleEnd) / openingLength, 0, 1);
        var openFraction = Ease.SineInOut.GetProgress(openingProgress);
        var flapDegrees = trembleDegrees + openFlapDegrees * openFraction;
        var lidDegrees = trembleDegrees + openLidDegrees * openFraction;

        // a box has either two flaps or a lid
        box.FindPart("flap_left")?.LocalEulerAngles = new(0, 0, flapDegrees);
        box.FindPart("flap_right")?.LocalEulerAngles = new(0, 0, -flapDegrees);
        box.FindPart("lid")?.LocalEulerAngles = new(-lidDegrees, 0, 0);
    }

    /// <summary>Decides which items are packed in boxes: those that the server has chosen, or else random ones.</summary>
    /// <param name="ratioOfBoxes">The fraction of the items that are packed at random.</param>
    /// <param name="excludedViews">Items that are never packed at random.</param>
    List<BoxData> AssignItemsToBoxes(List<ItemView> itemViews, float ratioOfBoxes, HashSet<ItemView> excludedViews)
    {
        // a single item stands alone in its storage unit
        if (itemViews.Count == 1)
            return [];

        var hasServerChosen = itemViews.Exists(static view => view.itemData!.isPackedInBox is not null);
        if (hasServerChosen)
        {
            var chosenViews = itemViews.FindAll(static view => view.itemData!.isPackedInBox == true);
            return chosenViews.ConvertAll(PackInOwnBox);
        }

        var packableItems = itemViews.FindAll(view => !view.ftueItem && !excludedViews.Contains(view));
        var packedItemCount = (int)MathF.Round(itemViews.Count * ratioOfBoxes, MidpointRounding.ToEven);
        return PackRandomItems(packableItems, packedItemCount);
    }

    /// <summary>Packs an item in a box of the first kind that can contain it.</summary>
    BoxData PackInOwnBox(ItemView view)
    {
        var boxSettings = settingsBoxes.Data.boxes.Find(settings => CanContain(settings.boxType, view));
        var box = new BoxData(boxSettings?.boxType ?? BoxType.JUNK);
        box.AddItem(view);
        return box;
    }

    bool CanContain(BoxType boxType, ItemView view)
    {
        var item = view.itemData!;
        return settingsBoxes.Data.CanContainItem(boxType, item.Definition!, item.price);
    }

    /// <summary>Packs a number of random items in random boxes. Packs fewer if there aren't enough suitable boxes.</summary>
    List<BoxData> PackRandomItems(List<ItemView> packableItems, int itemCount)
    {
        var boxCandidates = DrawBoxCandidates();
        var shuffledItems = packableItems.ToArray();
        World.Random.Shuffle(shuffledItems);

        // each box takes its items out of this list
        var unpackedItems = shuffledItems.ToList();
        var remainingCount = itemCount;
        var boxes = new List<BoxData>();
        foreach (var boxSettings in boxCandidates)
        {
            if (remainingCount <= 0)
                break;

            var box = FillBox(boxSettings, unpackedItems, maxCount: remainingCount);
            if (box is null)
                continue;

            boxes.Add(box);
            remainingCount -= box.itemViews.Count;
        }

        return boxes;
    }

    /// <summary>Draws which boxes the storage unit may contain, in random order. The settings limit the number of boxes of each kind.</summary>
    SettingsBoxData[] DrawBoxCandidates()
    {
        var candidates = new List<SettingsBoxData>();
        foreach (var boxSettings in settingsBoxes.Data.boxes)
            for (var count = 0; count < boxSettings.maxBoxes; count++)
                if (World.Random.NextSingle() < boxSettings.probabilityPerBox)
                    candidates.Add(boxSettings);

        var shuffledCandidates = candidates.ToArray();
        World.Random.Shuffle(shuffledCandidates);
        return shuffledCandidates;
    }

    /// <summary>Moves random items that suit a box from the unpacked items into the box. Returns null if there are too few.</summary>
    BoxData? FillBox(SettingsBoxData boxSettings, List<ItemView> unpackedItems, int maxCount)
    {
        var fittingItems = unpackedItems.FindAll(view => CanContain(boxSettings.boxType, view)).ToArray();
        var availableCount = Math.Min(fittingItems.Length, maxCount);
        if (availableCount < boxSettings.minItems)
            return null;

        var highestCount = Math.Min(boxSettings.maxItems, availableCount);
        var itemCount = World.Random.Next(boxSettings.minItems, highestCount + 1);

        var box = new BoxData(boxSettings.boxType);
        World.Random.Shuffle(fittingItems);
        foreach (var view in fittingItems[..itemCount])
        {
            box.AddItem(view);
            unpackedItems.Remove(view);
        }

        return box;
    }

    void MarkAsTrash(ItemView view, string modelName) => ConfigureFakeItem(modelName, view, isTrash: true);

    void MarkAsBox(ItemView view, string modelName) => ConfigureFakeItem(modelName, view, isTrash: false);

    /// <summary>Gives a box or a worthless item the data of an item without a value, because everything in a storage unit needs such data.</summary>
    void ConfigureFakeItem(string modelName, ItemView view, bool isTrash)
    {
        // shows the object clean and undamaged
        view.SetNormal();

        // boxes and worthless items have no settings of their own
        var junkDefinition = new ItemData { id = JUNK_KEY, rarity = Rarity.COMMON };
        view.itemData = new RuntimeItemData
        {
            itemConfigId = modelName,
            isTrash = isTrash,
            isBox = databaseItems.IsBox(modelName),
            appraisalStatus = AppraisalStatus.UNAPPRAISABLE,
            itemConfig = new SettingsItemScriptable(JUNK_KEY) { Data = junkDefinition },
        };
    }
}
