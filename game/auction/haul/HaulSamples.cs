namespace Vantor.UI;

/// <summary>The haul after a good auction, to look at: <c>./play --page haul</c>.</summary>
sealed class HaulSamples : Component
{
    const int Finds = 11, ManyFinds = 26;

    static readonly string[] cars = ["van", "pickup", "box_truck", "monster_truck"];

    string page = "";
    int finds, loaded;

    public static void Register(World world)
    {
        Add("haul", "", 3);
        Add("haul_full", "", 20);
        world.Scenes.Register("haul_few", static _ => Build("", 2, AuctionPlaces.Garage, 4));
        foreach (var place in AuctionPlaces.All)
            world.Scenes.Register($"haul_{place.Id}", _ => Build("", ManyFinds, place, ManyFinds));
        Add("haul_confirmation", HaulConfirmation.PageName, 2);
        Add("haul_choice", AuctionPages.HaulChoice, 5);
        Add("car_upgrade", HaulCarUpgradePopup.PageName, 0);
        Add("car_increased", HaulCarIncreasedPopup.PageName, 0);
        Add("car_offers", HaulCarSlotsIAPView.PageName, 0);

        void Add(string name, string page, int loaded) => world.Scenes.Register(name, _ => Build(page, loaded, AuctionPlaces.Garage));
    }

    static void Build(string page, int loaded, AuctionPlace place, int finds = Finds)
    {
        SampleCity.UseWithoutPlayer();
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        player.playerWallet.sc = 2400;
        player.playerHaulShop.defaultHaulCar = cars[Array.IndexOf(AuctionPlaces.All, place) % cars.Length];
        player.playerHaulShop.SetSettings(Containers.Get<SettingsHaulShopCarScriptable>().Data, Containers.Get<SettingsHaulScriptable>().Data);
        if (page == HaulCarSlotsIAPView.PageName)
            Containers.Get<SettingsHaulScriptable>().Data = new()
            {
                showCarBucketOffer = true,
                carBucketSlots = 4,
                showMonsterTruckOffer = true,
                monsterTruckOfferCarId = "monster_truck",
            };
        AuctionPlaces.Build(place);
        AnimatedHaulCarView.Build(place);
        new SceneObject("pages").Add<ScenePages>(static pages => pages.sceneName = AuctionPages.Scene);
        new SceneObject("sample").Add<HaulSamples>(sample =>
        {
            sample.page = page;
            sample.finds = finds;
            sample.loaded = loaded;
        });
    }

    protected override void OnStarted() => StartRoutine(Show());

    IEnumerator Show()
    {
        var haul = Containers.Get<RuntimeHaulScriptable>();
        haul.ResetScriptable();
        haul.Initialize(Containers.Get<RuntimePlayerHaulShopScriptable>(), Containers.Get<RuntimePlayerInventoryScriptable>());
        var items = Containers.Get<DatabaseItemsScriptable>();
        for (var find = 0; find < finds; find++)
            haul.Data.AddItem(items.CreateRuntimeItemById(items.items[find * 13 % items.items.Count].Data.id));
        Send(new TriggerShowHaulScene(GameTimeController.GetServerCurrentTime()));
        Send(new TriggerChangePage(AuctionPages.Haul));
        yield return new WaitSeconds(2.6f);
        var controller = World.Scenes.Find<HaulController>()!;
        foreach (var item in haul.Data.GetAllItemsSorted().Take(loaded))
        {
            controller.OnItemClicked(item);
            yield return new WaitSeconds(0.25f);
        }
        if (page == HaulConfirmation.PageName)
            controller.TryToLeaveHaul();
        else if (page == AuctionPages.HaulChoice)
            Send(new TriggerChangePage(page));
        else if (page.Length > 0)
            Send(new TriggerOpenPopup(page));
    }
}
