using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Tools.Icons;

/// <summary>Reads drawings from a .NET library of icons. Each icon is a class whose constructor contains the drawing as an SVG text. This text is read from
/// the compiled code, without running it.</summary>
sealed class SvgIconLibrary : IDisposable
{
    /// <summary>In compiled code, the instruction that loads a text. Behind it stands a token, the number of this text.</summary>
    const byte LoadTextInstruction = 0x72;

    const int TokenLength = sizeof(int);

    static readonly string folder = Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(static data => data.Key == "IconSet").Value!;

    readonly PEReader library;
    readonly MetadataReader reader;

    /// <summary>Opens one variant of the icons.</summary>
    /// <param name="iconStyle">Color, Filled, Regular or Light.</param>
    public SvgIconLibrary(string iconStyle)
    {
        library = new PEReader(File.OpenRead(Path.Combine(folder, $"Microsoft.FluentUI.AspNetCore.Components.Icons.{iconStyle}.dll")));
        reader = library.GetMetadataReader();
    }

    /// <summary>The library's classes, one for each icon. The key is the icon's size and name, such as "48/Trophy".</summary>
    public Dictionary<string, TypeDefinitionHandle> IconClassesByName
    {
        get
        {
            var classesByName = new Dictionary<string, TypeDefinitionHandle>();
            foreach (var handle in reader.TypeDefinitions)
            {
                var iconClass = reader.GetTypeDefinition(handle);
                if (iconClass.GetDeclaringType().IsNil)
                    continue;

                // the icons of each size are nested in a class such as "Size48"
                var sizeClass = reader.GetString(reader.GetTypeDefinition(iconClass.GetDeclaringType()).Name);
                if (sizeClass.StartsWith("Size"))
                    classesByName.Add($"{sizeClass["Size".Length..]}/{reader.GetString(iconClass.Name)}", handle);
            }

            return classesByName;
        }
    }

    /// <summary>Returns the drawing of an icon: the SVG text inside its svg tag. The compiled constructor of the icon's class contains this text.</summary>
    public string GetSvg(TypeDefinitionHandle iconClass)
    {
        var methods = reader.GetTypeDefinition(iconClass).GetMethods().Select(reader.GetMethodDefinition);
        var constructor = methods.First(method => reader.GetString(method.Name) == ".ctor");
        var code = library.GetMethodBody(constructor.RelativeVirtualAddress).GetILBytes()!;

        // the constructor also uses shorter texts, such as the icon's name
        return ReadTexts(code).MaxBy(static text => text.Length) ?? "";
    }

    /// <summary>Returns all texts that the compiled code uses.</summary>
    IEnumerable<string> ReadTexts(byte[] code)
    {
        for (var index = 0; index + TokenLength < code.Length; index++)
        {
            if (code[index] != LoadTextInstruction)
                continue;

            // without the token of a text behind it, this byte isn't an instruction, but a part of another one
            var token = BitConverter.ToInt32(code, startIndex: index + 1);
            if (!IsTextToken(token))
                continue;

            yield return reader.GetUserString((UserStringHandle)MetadataTokens.Handle(token));
            index += TokenLength; // continues behind the token
        }
    }

    /// <summary>Returns whether a token stands for a text. Its highest byte is the type of the token.</summary>
    static bool IsTextToken(int token) => token >> 24 == 0x70;

    public void Dispose() => library.Dispose();
}
