namespace Vantor;

/// <summary>Shows how long an item has to wait for an offer.</summary>
public class ItemInfoViewPawnShop : ItemInfoView
{
    /// <summary>The label below an item card while the player holds it.</summary>
    public static readonly Template<ItemInfoView> OnHeldCard = new(nameof(ItemInfoViewPawnShop),
        static parent => parent.Child("held").Pinned(new(0.5f, 1), new(ItemCards.CellSize.X + 6, 32), new(0, 4)).Add<ItemInfoViewPawnShop>(static view =>
        {
            view.Object.Add<Layer>();
            view.Object.Painted(Theme.Pill with { Radius = 12 });
            view.text = view.Object.Text("", Theme.OnGlass with { Size = 13, MinSize = 8 });
            view.text.Object.Filling(2);
        }));

    public AddressableScriptableReference<SettingsPawnshopScriptable> settingsPawnshop = new();
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshopScriptable = new();

    protected override void Show(RuntimeItemData item)
    {
        var manager = Containers.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager.GetDiscount(Containers.Get<SettingsBuffsScriptable>().Data.pawnshopManager);
        SetText(settingsPawnshop.Value.Data.GetTimeByItemData(item, runtimePawnshopScriptable.Value.Data.timeBenefit) is { } wait ? HelperConvertAndFormat.TimeSpanToTimeText(manager.Shorten(wait))! : "---");
    }
}
