namespace Vantor.Server;

/// <summary>Handles the staff's requests under "admin/tools/". Each request names the player whose data it reads or changes.</summary>
public sealed class StaffEndpoints : FeatureEndpoints
{
    public StaffEndpoints()
    {
        Post<CreateBackupRequest>(EndpointType.PostAdminBackupGameState, Backup);
        Post<BackupRequest>(EndpointType.PostAdminRestoreGameState, Restore);
        Delete<BackupRequest>(EndpointType.DeleteAdminBackupGameState, DeleteBackup);
        Get(EndpointType.GetAdminGameStateBackups,
            static (player, _) => new { backups = player.Get<BackupsRecord>().entries.Select(static entry => entry.about) });
        Get(EndpointType.GetAdminFullGameState, static (player, now) => player.ReadState(now));
        Post<PlayerData>(EndpointType.PostAdminSaveFullGameState, SaveAll);
    }

    static readonly object done = new { code = 200 };

    static object Backup(Player player, CreateBackupRequest request, DateTime now)
    {
        var entries = player.Get<BackupsRecord>().entries;
        entries.Add(new()
        {
            about = new()
            {
                id = NewPlayerFactory.NewId(),
                userId = player.Id,
                tag = request.tag,
                description = request.desc,
                creation = now.ToString("O"),
                clientVersion = player.Get<NewPlayerFactory.AccountRecord>().clientVersion,
                numControl = entries.Select(static entry => entry.about.numControl).DefaultIfEmpty().Max() + 1,
            },
            rows = player.ReadRows(typeof(BackupsRecord)),
        });
        return done;
    }

    static object Restore(Player player, BackupRequest request, DateTime now)
    {
        var backup = Find(player, request);
        if (backup.state is { } state)
            player.ReplaceState(Copy(state));
        else
            player.ReplaceRows(backup.rows, typeof(BackupsRecord));
        return done;
    }

    static object DeleteBackup(Player player, BackupRequest request, DateTime now)
    {
        player.Get<BackupsRecord>().entries.Remove(Find(player, request));
        return done;
    }

    static object SaveAll(Player player, PlayerData state, DateTime now)
    {
        player.ReplaceState(state);
        return done;
    }

    static Backup Find(Player player, BackupRequest request) =>
        player.Get<BackupsRecord>().entries.Find(entry => entry.about.id == request.backupId) ?? throw ApiException.NotFound("There is no such backup");

    static PlayerData Copy(PlayerData state) => GameJson.Read<PlayerData>(GameJson.Write(state))!;
}
