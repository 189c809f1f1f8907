namespace Vantor.UI;

partial class PowerUpHolder
{
    const float Size = 104, Width = 116, Height = 150, Seats = 2;

    static readonly BoxStyle
        face = Theme.ButtonOf(Style.Dark).Box with { Radius = Size / 2, Edge = 6 },
        badge = Theme.Badge with { Fill = Theme.GreenBelow, Border = 3 };

    /// <summary>Puts the helps of a kind of auction at the lower right edge.</summary>
    public static PowerUpHolder Build(SceneObject home, GameplayType mode, UIBidderThumb[] rivals)
    {
        var frost = home.Child("frost").Filling();
        frost.Add<Shape>(static shape =>
        {
            shape.Style = new() { Fill = Colour.FromHex("7F93B8").WithAlpha(0.5f), FillBelow = Colour.FromHex("2B3A5E").WithAlpha(0.72f) };
            shape.RaycastTarget = false;
        });
        frost.SetAsFirstSibling();
        var row = home.Child("power ups").Pinned(new(1, 0), new(Seats * (Width + Theme.Gap), Height), new(-Theme.Space, Theme.Space));
        var offer = home.World.Scenes.Find<PowerUpBundleOffer>(withInactive: true);
        foreach (var id in mode.PowerUpIds)
            switch (id)
            {
                case "kick": Kick<KickPowerUp>(id); break;
                case "expellerBoot": Kick<ExpellerBootPowerUp>(id); break;
                case "kickBig5": Kick<KickBig5PowerUp>(id); break;
                case "calculator": Add<CalculatorPowerUp>(row, id, "power_up_calculator", offer); break;
                case "wallet": Add<WalletPowerUp>(row, id, "power_up_wallet", offer, wallet => wallet.bidderThumbs = rivals); break;
                case "scOffer": Add<SCOfferPowerUp>(row, id, "sc", offer, static coins => coins.rewardText = coins.references.descriptionText!); break;
                case "scOfferBig5": Add<SCOfferBig5PowerUp>(row, id, "sc", offer, static coins => coins.rewardText = coins.references.descriptionText!); break;
            }
        var fade = frost.Fading();
        fade.SetState(false);
        // the helps listen while they are hidden
        var shown = row.Add<CanvasGroupTransition>(static one => one.disableGOWhenDone = false);
        shown.SetState(false);
        return row.Add<PowerUpHolder>(holder =>
        {
            holder.frost = fade;
            holder.transition = shown;
        });

        void Kick<T>(string id) where T : KickPowerUp, new() => Add<T>(row, id, "power_up_kick", offer, kick => kick.BuildSelection(home, rivals.Length));
    }

    static T Add<T>(SceneObject row, string id, string icon, PowerUpBundleOffer? offer, Action<T>? fill = null) where T : AuctionPowerUpBase, new()
    {
        // coins and calculator are never needed at the same time
        var home = row.Child(id).Pinned(new(typeof(T).IsAssignableTo(typeof(RecurringPowerUp)) ? 0 : 1, 0), new(Width, Height));
        var page = home.Child("page").Filling();
        var cost = Containers.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(id)!.costData;
        var isCounted = Currencies.IsCurrencyPowerUp(cost.currencySubType);
        Graphic? picture = null;
        var disc = page.Pressable(face, null, id, inside =>
        {
            picture = inside.Icon(icon, 62);
            picture.Object.Pinned(new(0.5f), new(62));
        }).Heard();
        disc.Object.Pinned(new(0.5f, 1), new(Size));
        var ring = disc.Object.Icon("ring", Size + 8);
        ring.Object.Pinned(new(0.5f), new(Size + 8));
        ring.Style = PictureStyle.Fit with { Filling = FillFrom.Circle };
        ring.Tint = Theme.Orange;
        ring.RaycastTarget = false;
        var references = page.Add<PowerUpReferences>(one =>
        {
            one.countButton = disc.Object.Get<ButtonUI>();
            var text = page.Text("", Theme.OnPicture with { Size = 14, Wraps = true });
            text.Object.Pinned(new(0.5f, 0), new(Width + 12, 38), new(0, isCounted ? 0 : 42));
            one.descriptionText = text;
        });
        var buttons = page.Child("buttons").Filling();
        if (isCounted)
        {
            var count = buttons.Child("count").Pinned(new(1, 1), new(38), new(2, 2));
            count.Add<Shape>(static shape =>
            {
                shape.Style = badge;
                shape.RaycastTarget = false;
            });
            references.amountText = count.Text("", Theme.OnGlass with { Size = 19 });
            references.amountText.Object.Filling();
            references.plusIcon = count.Icon("plus", 20).Object.Pinned(new(0.5f), new(20));
        }
        else
        {
            references.costButton = buttons.CostButton("", name: $"buy {id}");
            references.costButton.Object.Pinned(new(0.5f, 0), new(Width, 42));
        }
        var locked = page.Child("locked").Pinned(new(0.5f, 1), new(Size));
        locked.Icon("lock_white", 40).Object.Pinned(new(0.5f), new(40), new(0, 8));
        var level = locked.Text("", Theme.OnPicture with { Size = 15 });
        level.Object.Pinned(new(0.5f, 0), new(Size, 24), new(0, 12));
        references.unlockByLevel = page.Add<PowerUpUnlockByLevel>(gate =>
        {
            gate.grayableImages = [picture!];
            gate.lockIcon = locked;
            gate.buttonsGroup = buttons;
            gate.feedbackLockedText = level;
        });
        var shown = page.Popping();
        shown.SetState(false);
        references.powerUpPage = page.Add<UIPage>(one => one.transitions = [shown]);
        return home.Add<T>(power =>
        {
            power.references = references;
            power.powerUpId = id;
            power.adLocation = $"PowerUp~{id}";
            power.timerFillImage = ring;
            power.bundleOffer = offer;
            fill?.Invoke(power);
        });
    }
}
