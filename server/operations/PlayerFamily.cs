namespace Vantor.Server;

/// <summary>"player/": the player's own record.</summary>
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

    /// <summary>A name must be short, decent and plain text; the one that a player has may stay.</summary>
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
