namespace Vantor;

/// <summary>Shows how long the item would wait for an offer in the pawnshop.</summary>
public class ItemInfoViewPawnShop : ItemInfoView
{
    /// <summary>Template of the label that appears below an item card while the player drags it.</summary>
    public static readonly PooledTemplate<ItemInfoView> HeldCardTemplate = new(nameof(ItemInfoViewPawnShop),
        static parent => parent.Child("held").PinAt(new(0.5f, 1), new(ItemCardFactory.CellSize.X + 6, 32), new(0, 4)).Add<ItemInfoViewPawnShop>(static view =>
        {
            view.Object.Add<TextureLayer>();
            view.Object.AddBackground(Theme.Pill with { Radius = 12 });
            view.text = view.Object.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 8 });
            view.text.Object.FillParent(2);
        }));

    public AddressableScriptableReference<SettingsPawnshopScriptable> settingsPawnshop = new();
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshopScriptable = new();

    protected override void Show(RuntimeItemData item)
    {
        var manager = DataContainers.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager
            .GetDiscount(DataContainers.Get<SettingsBuffsScriptable>().Data.pawnshopManager);
        SetText(settingsPawnshop.Value.Data.GetTimeByItemData(item, runtimePawnshopScriptable.Value.Data.timeBenefit) is { } wait
            ? HelperConvertAndFormat.TimeSpanToTimeText(manager.Shorten(wait))!
            : "---");
    }
}
