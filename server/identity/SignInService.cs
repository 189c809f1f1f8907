using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Signs players in with a random credential that is stored on their device. The server stores only a hash of the credential, and returns a
/// short-lived token.</summary>
public sealed class SignInService(GameDatabase database, TokenService tokenService)
{
    const int shortestCredential = 32;

    /// <summary>Signs in the player with this credential. An unknown credential creates a new player.</summary>
    public IdentityResponse SignIn(IdentityRequest request, DateTime now)
    {
        var credential = Hash(request.credential);
        var playerId = database.FindIdentity(credential);
        if (playerId is null && request.isReturning)
            throw ApiException.NotFound("Nobody knows this player");
        return Answer(playerId ?? database.FindOrAddIdentity(credential, Guid.NewGuid().ToString("N")), now);
    }

    /// <summary>Adds another credential to the signed-in player, for example that of an online account.</summary>
    public IdentityResponse LinkCredential(string playerId, IdentityRequest request, DateTime now)
    {
        if (database.FindOrAddIdentity(Hash(request.credential), playerId) != playerId)
            throw ApiException.Conflict("This account belongs to another player");
        return Answer(playerId, now);
    }

    IdentityResponse Answer(string playerId, DateTime now) => new()
    {
        userId = playerId,
        token = tokenService.Create(playerId, now),
        secondsValid = (int)TokenService.Lifetime.TotalSeconds,
        created = database.FindOrAddAccount(playerId, now),
        isFromCopy = database.IsRestoredFromBackup,
    };

    static byte[] Hash(string credential)
    {
        ApiException.ThrowUnless(credential.Length >= shortestCredential, "This is no credential");
        return SHA256.HashData(Encoding.UTF8.GetBytes(credential));
    }
}
