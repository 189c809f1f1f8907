namespace Vantor;

/// <summary>Windows of the store to look at: ./play --page payment.</summary>
static class StoreSamples
{
    public static void Register(World world)
    {
        Add("payment", static () => PaymentWindow.Open(Product("hc_pack_2"), $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.PRACTICE_CARD)} 10", Say("practice_card_left", 5), Say("practice_card_notice")));
        Add("payment_paid", static () =>
        {
            var window = PaymentWindow.Open(Product("monster_truck"), $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.PRACTICE_CARD)} 25", Say("practice_card_left", 5), Say("practice_card_notice"));
            window.keys.GetInBranch<EnterButtonUI>()!.Get<ButtonUI>()!.actionButton!();
            window.Show(PaymentEnd.Paid).Forget();
        });
        Add("store", static () => Send(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true)));
        foreach (var group in (string[])["offers", "HCGroup", "SCGroup", "ENERGYGroup", "boxes", "power_ups", "ResourcePackages"])
            Add("store_" + group, () => Send(new TriggerBuyMoreStore("", "", group, goDirectlyToStore: true)));
        foreach (var (currency, price) in ((CurrencyType, int)[])[(CurrencyType.SC, 14_000), (CurrencyType.HC, 300), (CurrencyType.ENERGY, 30), (CurrencyType.TOOL, 24), (CurrencyType.BRICK, 9)])
            Add("missing_" + currency.ToString().ToLowerInvariant(), () => Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(currency, price))));
        foreach (var offer in (string[])["starter", "trailer", "builder", "truck"])
            Add("offer_" + offer, () => Show(OfferBanner.Build, () => OfferQueue.Now.Open(Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.offerBanners.Find(one => one.id == offer)!)));
        Add("parcel", static () => Show(SampleParcel.Build, static () => Send(new TriggerOpenPopup("parcel"))));
        Add(StorePages.BuySuccess, static () => PurchasePopups.ShowSuccess(Product("hc_pack_2")).Forget());
        Add(StorePages.BuyError, static () => PurchasePopups.ShowError(new(PurchaseEnd.Follows)).Forget());

        void Add(string page, Action open) => world.Scenes.Register(page, _ =>
        {
            Town.Build();
            var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
            (player.playerStatus.level, player.playerWallet.sc, player.playerWallet.hc, player.playerWallet.energy) = (Math.Max(9, player.playerStatus.level), 12_400, 215, 18);
            world.Slot<OutsideServices>().Payments = new SamplePayments();
            IAPController.Instance.DoInitialize();
            LastingSystems.BuildAll(new SceneObject("lasting systems"));
            new SceneObject("pages").Add<PagesController>();
            new SceneObject("opener").Add<Opener>(one => one.open = open);
        });
    }

    /// <summary>Opens what is to be seen when its listeners are there.</summary>
    sealed class Opener : Component
    {
        public Action open = null!;

        protected override void OnStarted() => CallLater(0.1f, open);
    }

    /// <summary>A popup of the city, which isn't here.</summary>
    static void Show(Func<SceneObject, UIPage> build, Action open)
    {
        var canvas = Canvas.Create("popup", 101).Object;
        canvas.Add<UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.AddPage(build(canvas));
        });
        World.Current.Post(() => World.Current.Post(open));
    }

    sealed class SampleParcel : ParcelPopup
    {
        public static UIPage Build(SceneObject canvas) => Build<SampleParcel>(canvas, "parcel");

        protected override (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? Take() =>
            (StringTables.Get(Texts.Base, "refund_base_message"), Product("starter_bundle").rewards);
    }

    static ProductData Product(string id) => Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(id)!;

    static string Say(string key, params object?[] arguments) => TextFormat.Fill(StringTables.Get(Texts.Store, key), arguments);
}
