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
        Add(StorePages.BuySuccess, static () => PurchasePopups.ShowSuccess(Product("hc_pack_2")).Forget());
        Add(StorePages.BuyError, static () => PurchasePopups.ShowError(new(PurchaseEnd.Follows)).Forget());

        void Add(string page, Action open) => world.Scenes.Register(page, _ =>
        {
            Town.Build();
            LastingSystems.BuildAll(new SceneObject("lasting systems"));
            new SceneObject("opener").Add<Opener>(one => one.open = open);
        });
    }

    /// <summary>Opens what is to be seen when its listeners are there.</summary>
    sealed class Opener : Component
    {
        public Action open = null!;

        protected override void OnStarted() => CallLater(0.1f, open);
    }

    static ProductData Product(string id) => Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(id)!;

    static string Say(string key, params object?[] arguments) => TextFormat.Fill(StringTables.Get(Texts.Store, key), arguments);
}
