namespace Vantor.Server;

/// <summary>Handles the staff's requests under "admin/tools/". Each request names the player whose data it reads or changes.</summary>
public sealed class StaffEndpoints : FeatureEndpoints
{
    public StaffEndpoints()
    {
        MapPost<CreateBackupRequest>(EndpointType.PostAdminBackupGameState, CreateBackup);
        MapPost<RestoreOrDeleteBackupRequest>(EndpointType.PostAdminRestoreGameState, RestoreBackup);
        MapDelete<RestoreOrDeleteBackupRequest>(EndpointType.DeleteAdminBackupGameState, DeleteBackup);
        MapGet(EndpointType.GetAdminGameStateBackups,
            static (player, _) => new { backups = player.Get<BackupsRecord>().entries.Select(static entry => entry.about) });
        MapGet(EndpointType.GetAdminFullGameState, static (player, now) => player.ReadFullState(now));
        MapPost<PlayerData>(EndpointType.PostAdminSaveFullGameState, SaveState);
    }

    static readonly object successResponse = new { code = 200 };

    static object CreateBackup(Player player, CreateBackupRequest request, DateTime now)
    {
        var entries = player.Get<BackupsRecord>().entries;
        entries.Add(new()
        {
            about = new()
            {
                id = NewPlayerFactory.CreateRandomObjectId(),
                userId = player.Id,
                tag = request.tag,
                description = request.desc,
                creation = now.ToString("O"),
                clientVersion = player.Get<NewPlayerFactory.AccountRecord>().clientVersion,
                numControl = entries.Select(static entry => entry.about.numControl).DefaultIfEmpty().Max() + 1,
            },
            rows = player.ReadRows(typeof(BackupsRecord)),
        });
        return successResponse;
    }

    static object RestoreBackup(Player player, RestoreOrDeleteBackupRequest request, DateTime now)
    {
        var backup = FindBackup(player, request);
        if (backup.state is { } state)
            player.ReplaceFullState(CopyState(state));
        else
            player.ReplaceRows(backup.rows, typeof(BackupsRecord));
        return successResponse;
    }

    static object DeleteBackup(Player player, RestoreOrDeleteBackupRequest request, DateTime now)
    {
        player.Get<BackupsRecord>().entries.Remove(FindBackup(player, request));
        return successResponse;
    }

    static object SaveState(Player player, PlayerData state, DateTime now)
    {
        player.ReplaceFullState(state);
        return successResponse;
    }

    static PlayerBackup FindBackup(Player player, RestoreOrDeleteBackupRequest request) =>
        player.Get<BackupsRecord>().entries.Find(entry => entry.about.id == request.backupId) ?? throw ApiException.NotFound("There is no such backup");

    static PlayerData CopyState(PlayerData state) => GameJson.Deserialize<PlayerData>(GameJson.Serialize(state))!;
}
