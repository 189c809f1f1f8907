using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Signs players in with a random credential that is stored on their device. The server stores only a hash of the credential, and returns a
/// short-lived token.</summary>
public sealed class SignInService(GameDatabase database, TokenService tokenService)
{
    const int MinCredentialLength = 32;

    /// <summary>Signs in the player with this credential. An unknown credential creates a new player, unless the request is from a returning player.</summary>
    public SignInResponse SignIn(SignInRequest request, DateTime now)
    {
        var credential = HashCredential(request.credential);
        var knownPlayerId = database.FindPlayerId(credential);
        if (knownPlayerId is not null)
            return CreateResponse(knownPlayerId, now);

        if (request.isReturning)
            throw ApiException.NotFound("Nobody knows this player");

        // a second request with the same credential may have created the player meanwhile
        var playerId = database.GetOrAddPlayerId(credential, newPlayerId: Guid.NewGuid().ToString("N"));
        return CreateResponse(playerId, now);
    }

    /// <summary>Adds another credential to the signed-in player, for example that of an online account.</summary>
    public SignInResponse LinkCredential(string playerId, SignInRequest request, DateTime now)
    {
        var ownerId = database.GetOrAddPlayerId(HashCredential(request.credential), playerId);
        if (ownerId != playerId)
            throw ApiException.Conflict("This account belongs to another player");

        return CreateResponse(playerId, now);
    }

    SignInResponse CreateResponse(string playerId, DateTime now) => new()
    {
        userId = playerId,
        token = tokenService.CreateToken(playerId, now),
        secondsValid = (int)TokenService.TokenLifetime.TotalSeconds,
        created = database.GetOrAddSignUpTime(playerId, now),
        isFromCopy = database.IsRestoredFromBackup,
    };

    static byte[] HashCredential(string credential)
    {
        ApiException.ThrowUnless(credential.Length >= MinCredentialLength, "This is no credential");
        return SHA256.HashData(Encoding.UTF8.GetBytes(credential));
    }
}
