namespace Vantor.Server;

/// <summary>Handles requests under "player/": loading the player's state, changing name and avatar, and throwing materials away.</summary>
public sealed class PlayerFamily : Family
{
    readonly Settings settings;

    public PlayerFamily(Settings settings)
    {
        this.settings = settings;
        Get(EndpointType.GetPlayerGameState, static (player, now) =>
        {
            player.RenewCard();
            var state = player.ReadState(now);
            if (player.Look<WaitingBoxes>().boxes is { Count: > 0 } boxes)
            {
                state.mysteryboxData = boxes;
                player.Set(new WaitingBoxes());
            }
            return state;
        });
        Put<PlayerInfoResponse>(EndpointType.PutUpdatePlayerInfo, UpdateInfo);
        Post<RemoveMaterialsRequest>(EndpointType.PostRemoveMaterials, RemoveMaterials);
    }

    /// <summary>Changes the player's name and avatar. A new name must be short plain text without forbidden words.</summary>
    PlayerInfoResponse UpdateInfo(Player player, PlayerInfoResponse request, DateTime now)
    {
        var info = request.playerInfo ?? new();
        var name = (info.username ?? "").Trim();
        if (name != player.Info.username)
        {
            Refusal.Unless(name.Length is > 0 and <= PlayerInfoData.LongestName, "The name is too short or too long");
            Refusal.Unless(PlayerInfoData.IsPlainText(name), "The name is no plain text");
            Refusal.Unless(!settings.ForbiddenWords.IsMatch(name), "The name holds a forbidden word");
        }
        var avatars = settings.Get<SettingsPlayerCustomizeScriptable>().Data.maxAvatar;
        Refusal.Unless(info.avatarIndex >= 0 && info.avatarIndex < avatars, "There is no such avatar");

        (player.Info.username, player.Info.avatarIndex) = (name, info.avatarIndex);
        return new() { playerInfo = player.Info };
    }

    static GameResponseBase RemoveMaterials(Player player, RemoveMaterialsRequest request, DateTime now)
    {
        var material = player.Wallet.materialsWallet.materialsData.Find(entry => entry.currencyType == request.materialType);
        Refusal.Unless(material is not null && request.amount >= 0 && request.amount <= material.value, "The player doesn't have that much");
        material!.value -= request.amount;
        return new() { playerWallet = player.Wallet };
    }
}
