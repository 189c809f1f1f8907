namespace Vantor;

/// <summary>A box to create, and the items that go into it.</summary>
public class BoxData(BoxType boxType)
{
    public readonly BoxType boxType = boxType;
    public readonly List<ItemView> itemViews = [];

    public void AddItem(ItemView itemView) => itemViews.Add(itemView);
}

/// <summary>Creates the 3D objects of a unit: its items, trash between them, and boxes around some of them.</summary>
public class ItemSpawner
{
    const string PLACEHOLDER_ITEM_ADDRESS = "PlaceholderItem", JUNK_KEY = "junk";

    // the largest sides of boxes and trash, in metres
    const float BoxSize = 0.86f;
    static readonly (float Least, float Most) trashSize = (0.4f, 0.6f);

    /// <summary>The car frame that is too long to be shown from the side, and the suffix of its model that faces the front.</summary>
    const string CarFrame = "roadster_frame", FrontView = "-front";

    readonly bool frontCarEnabled = HelperCore.IsFeatureEnabled(FeatureToggle.FRONT_CAR_FTUE);
    readonly DatabaseItemsScriptable databaseItems = DataContainers.Get<DatabaseItemsScriptable>();
    readonly SettingsBoxesScriptable settingsBoxes = DataContainers.Get<SettingsBoxesScriptable>();
    readonly RuntimeGameplayScriptable gameplayScriptable = DataContainers.Get<RuntimeGameplayScriptable>();

    static World World => World.Current;

    /// <summary>Starts to create the items of all units. Returns their lists at once; each one is filled over the next frames.</summary>
    public List<AsyncItemViewList> SpawnItemsForAllUnits(List<List<RuntimeItemData>> auctionUnitsItems,
        int trashItemsPerUnit, float ratioOfBoxesPerUnit, SceneObject parent) =>
        auctionUnitsItems.ConvertAll(items => new AsyncItemViewList(SpawnItems(items, trashItemsPerUnit, ratioOfBoxesPerUnit, parent)));

    /// <summary>Creates the items of a unit, then its trash, then its boxes. The list also contains the items inside boxes.</summary>
    public async Task<List<ItemView>> SpawnItems(List<RuntimeItemData> itemsData, int amountOfTrashItems, float ratioOfBoxes, SceneObject parent)
    {
        // prepares the models on another thread, so that no frame has to wait for them
        await BackgroundWork.Run(() => ModelLibrary.Content
            .BuildMeshes(itemsData.Select(static item => item.itemConfigId).Where(ModelLibrary.Content.Exists).Select(static model => (model, ""))));
        var views = new List<ItemView>();
        var forced = new HashSet<ItemView>();
        foreach (var item in itemsData)
        {
            var view = SpawnItem(item, parent);
            views.Add(view);
            if (gameplayScriptable.Data.forcedItems.Contains(item))
                forced.Add(view);
            // creates only one item in each frame
            await HelperCore.WaitAtLeastOneFrame();
        }
        var boxes = AssignItemsToBoxes(views, ratioOfBoxes, forced);
        if (itemsData.Count != 1)
            foreach (var rubbish in ChooseTrash(amountOfTrashItems))
            {
                views.Add(SpawnTrashItem(rubbish, parent));
                await HelperCore.WaitAtLeastOneFrame();
            }
        foreach (var box in boxes)
        {
            // without a model of the box, its items stay visible
            if (SpawnBox(box, parent) is { } view)
                views.Add(view);
            await HelperCore.WaitAtLeastOneFrame();
        }
        return views;
    }

    public ItemView SpawnItem(RuntimeItemData itemData, SceneObject parent)
    {
        var address = itemData.itemConfigId;
        if (!ModelLibrary.Content.Exists(address))
        {
            Log.Warning($"There is no model of the item {address}");
            address = PLACEHOLDER_ITEM_ADDRESS;
        }
        else if (frontCarEnabled && address == CarFrame)
            address += FrontView;
        var view = ItemModelFactory.Build(parent, address, static item => item.Add<ItemView>()).Get<ItemView>()!;
        view.SetItemData(itemData, hidden: false);
        ItemModelFactory.ScaleAndTurn(view.Object, ItemModelFactory.GetLengthInUnit(itemData.Kind.size));
        return view;
    }

    /// <summary>Returns the given number of different kinds of trash, or all if there are fewer.</summary>
    string[] ChooseTrash(int amount)
    {
        var known = databaseItems.GetAllBoxAndTrashItems().Where(address => !databaseItems.IsBox(address) && ModelLibrary.Content.Exists(address)).ToArray();
        World.Random.Shuffle(known);
        return known[..Math.Min(amount, known.Length)];
    }

    ItemView SpawnTrashItem(string address, SceneObject parent)
    {
        var view = ItemModelFactory.Build(parent, address, static item => item.Add<ItemView>()).Get<ItemView>()!;
        ItemModelFactory.ScaleAndTurn(view.Object, float.Lerp(trashSize.Least, trashSize.Most, World.Random.NextSingle()));
        ConfigureFakeItem(address, view, isTrash: true);
        return view;
    }

    public BoxAnimationItemView? SpawnBox(BoxData boxData, SceneObject parent)
    {
        var address = databaseItems.GetRandomAddressForBox(boxData.boxType, World.Random);
        if (!ModelLibrary.Content.Exists(address))
            return null;
        var home = ItemModelFactory.Build(parent, address, static item =>
        {
            var view = item.Get<ModelView>()!;
            var animator = item.Add<Animator>()
                .AddState(new("shut"))
                .AddState(new("open", 0.85f) { ShowAt = share => Open(view, share) })
                .AddTransition("shut", "open", static one => one.HasTrigger("start"));
            item.Add<BoxAnimationItemView>(box =>
            {
                box.boxParent = item;
                box.animator = animator;
                box.spawnedBox = item;
            });
        });
        var view = home.Get<BoxAnimationItemView>()!;
        ItemModelFactory.ScaleAndTurn(home, BoxSize);
        ConfigureFakeItem(address, view, isTrash: false);
        foreach (var item in boxData.itemViews)
        {
            item.box = view;
            view.boxedItems.Add(item);
            item.SetVisibility(visible: false, rendererOnly: true);
        }
        return view;
    }

    /// <summary>Shows a box at one moment of its opening: it trembles first, then its flaps or its lid open.</summary>
    /// <param name="share">The progress of the opening, from 0 to 1.</param>
    internal static void Open(ModelView box, float share)
    {
        var tremble = share < 0.45f ? MathF.Sin(share * 90) * 4 * share : 0;
        var open = Ease.BackOut.At(Math.Clamp((share - 0.45f) / 0.4f, 0, 1));
        box.GetPart("flap_left")?.LocalAngles = new(0, 0, tremble + 115 * open);
        box.GetPart("flap_right")?.LocalAngles = new(0, 0, -tremble - 115 * open);
        box.GetPart("lid")?.LocalAngles = new(-tremble - 95 * open, 0, 0);
    }

    List<BoxData> AssignItemsToBoxes(List<ItemView> itemViews, float ratioOfBoxes, HashSet<ItemView> forced)
    {
        var made = new List<BoxData>();
        if (itemViews.Count == 1)
            return made;
        if (itemViews.Exists(static view => view.itemData!.isPacked is not null))
        {
            foreach (var packed in itemViews.Where(static view => view.itemData!.isPacked == true))
            {
                made.Add(new(settingsBoxes.Data.boxes
                    .Find(entry => settingsBoxes.Data.CanContainItem(entry.boxType, packed.itemData!.Kind!, packed.itemData!.price))?.boxType ?? BoxType.JUNK));
                made[^1].AddItem(packed);
            }
            return made;
        }
        var candidates = settingsBoxes.Data.boxes
            .SelectMany(static entry => Enumerable.Repeat(entry, Math.Max(0, entry.maxBoxes)))
            .Where(static entry => World.Random.NextSingle() < entry.probabilityPerBox).ToArray();
        ItemView[] boxable = [.. itemViews.Where(view => !view.ftueItem && !forced.Contains(view))];
        World.Random.Shuffle(candidates);
        World.Random.Shuffle(boxable);
        var open = boxable.ToList();
        var budget = (int)MathF.Round(itemViews.Count * ratioOfBoxes, MidpointRounding.ToEven);
        foreach (var entry in candidates)
        {
            if (budget <= 0)
                break;
            var valid = open.FindAll(view => settingsBoxes.Data.CanContainItem(entry.boxType, view.itemData!.Kind!, view.itemData!.price)).ToArray();
            var most = Math.Min(valid.Length, budget);
            if (most < entry.minItems)
                continue;
            var count = World.Random.Next(entry.minItems, Math.Min(entry.maxItems, most) + 1);
            World.Random.Shuffle(valid);
            var box = new BoxData(entry.boxType);
            foreach (var view in valid.AsSpan(0, count))
            {
                box.AddItem(view);
                open.Remove(view);
            }
            budget -= count;
            made.Add(box);
        }
        return made;
    }

    /// <summary>Gives a box or a piece of trash an item record of its own, which is worth nothing.</summary>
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
