using System.Security.Cryptography;

namespace Vantor;

/// <summary>The user of this computer as an account for games: what proves it is random and kept in a file that only the user can read.</summary>
public class DeviceAccount(string file) : IGamesService
{
    string code = "";

    public bool IsAuthenticated => code.Length > 0;

    public string DisplayName => Environment.UserName;

    public Task<GamesServiceStatus> AuthenticateSilently() => Authenticate();

    public Task<GamesServiceStatus> Authenticate()
    {
        try
        {
            if (new FileInfo(file) is not { Exists: true, Length: > 0 })
                WholeFile.Write(file, Encoding.ASCII.GetBytes(Convert.ToHexString(RandomNumberGenerator.GetBytes(32))), isSecret: true);
            code = File.ReadAllText(file);
            return Task.FromResult(GamesServiceStatus.Success);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "account of this device");
            return Task.FromResult(GamesServiceStatus.InternalError);
        }
    }

    public Task<string> RequestServerCode() => Task.FromResult(code);
}
