namespace Vantor;

/// <summary>Shows how long an item would wait for an offer in the pawnshop.</summary>
public class ItemInfoViewPawnShop : ItemInfoView
{
    /// <summary>Template of the label that appears at the top of an item card while the player presses or drags the card.</summary>
    public static readonly PooledTemplate<ItemInfoView> HeldCardLabelTemplate = new(nameof(ItemInfoViewPawnShop),
        static parent => parent.AddChild("held").PinAt(Anchor.Top, size: new(ItemCardFactory.SmallCardSize.X + 6, 32), offset: new(0, 4))
            .Add<ItemInfoViewPawnShop>(static view =>
            {
                view.Object.Add<CachedUiLayer>();
                view.Object.AddBackground(Theme.Pill with { CornerRadius = 12 });
                view.text = view.Object.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 8 });
                view.text.FillParent(2);
            }));

    public AddressableScriptableReference<SettingsPawnshopScriptable> settingsPawnshop = new();
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshopScriptable = new();

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        // the level of the building can shorten the time until a buyer comes
        var buildingTimeFactor = runtimePawnshopScriptable.Value.Data.timeBenefit;
        var waitingTime = settingsPawnshop.Value.Data.GetTimeByItemData(item, buildingTimeFactor);
        if (waitingTime is null)
        {
            // the pawnshop doesn't sell items of this rarity
            SetText("---");
            return;
        }

        // the manager shortens the time further while she is hired
        var shortenedTime = GetManagerDiscount().ShortenWaitingTime(waitingTime.Value);
        SetText(HelperConvertAndFormat.TimeSpanToTimeText(shortenedTime)!);
    }

    static ManagerDiscount GetManagerDiscount()
    {
        var managerSettings = GameData.Get<SettingsBuffsScriptable>().Data.pawnshopManager;
        var playersManager = GameData.Get<RuntimePlayerBuffsScriptable>().Data.pawnshopManager;
        return playersManager.GetGrantedDiscount(managerSettings);
    }
}
