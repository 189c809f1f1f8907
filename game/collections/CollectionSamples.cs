namespace Vantor;

/// <summary>Parts of collections as pages of their own, to look at.</summary>
public sealed class CollectionSamples : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register("new-collection", static _ =>
        {
            var view = GlobalCollectionUnlockedView.Build(Layer());
            Soon(() =>
            {
                Containers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData.Add(Containers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById("acoustic_guitar"));
                view.Open();
                view.FillCollection("garage_band");
                view.UpdateButtons();
            });
        });
        world.Scenes.Register("collection-find", static _ =>
        {
            var view = CollectionItemView.Build(Layer());
            Soon(() =>
            {
                view.Fill("acoustic_guitar").Forget();
                view.Open();
            });
        });
        world.Scenes.Register("collection-slots", static _ => ShowSlots());
        world.Scenes.Register("all-rooms", static _ => AllRooms.Build());
    }

    /// <summary>The slots of a collection: three are filled, and what goes together shares a ground.</summary>
    static void ShowSlots()
    {
        SampleCity.UseWithoutPlayer();
        var layer = Layer();
        var collection = Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById("garage_band")!;
        var row = layer.Row(null, Theme.Wide, name: "slots");
        row.Pinned(new(0.5f), new(760, 230), new(0, 130));
        foreach (var slot in collection.slotsData)
            SlotCollection.Build(row).SetSlotCollection(collection.collectionId, slot, addedItem: slot.slotNumber > 2, null);
        var below = layer.Row(null, Theme.Far, name: "affinities");
        below.Pinned(new(0.5f), new(760, 190), new(0, -150));
        foreach (var affinity in (ContainerAffinitie.AffinitiesType[])[ContainerAffinitie.AffinitiesType.Collection, ContainerAffinitie.AffinitiesType.Category])
        {
            var ground = below.Row(null, Theme.Space, new Edges(Theme.Space), $"{affinity}");
            var shape = ground.Add<Shape>(static shape => shape.Style = Theme.Slot with { Fill = Colour.White, FillBelow = null });
            var container = ground.Add<ContainerAffinitie>(one => one.image = shape);
            container.Initialize(below, affinity);
            for (var slot = 0; slot < 2; slot++)
                container.AddSlotDropItem(below.ItemSlot(layer, null));
        }
    }

    static SceneObject Layer()
    {
        var layer = Canvas.Create("sample").Object;
        layer.Child("ground").Filling().Add<Shape>(static shape => shape.Style = Theme.CurtainTeal);
        return layer;
    }

    static void Soon(Action open)
    {
        Open().Forget();

        async Task Open()
        {
            await Wait.NextFrame();
            open();
        }
    }
}
