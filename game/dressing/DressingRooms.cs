using Lua;

/// <summary>Opens and closes the dressing room, of which there is one at a time: as a place of its own for the story, and in the world for players who dress as they please.</summary>
public static class DressingRooms
{
    const string objPath = "Prefab/MakeUp/MakeUpObject";

    /// <summary>Where no garden sees the room before it is put somewhere.</summary>
    static readonly System.Numerics.Vector3 Aside = new(0, 0, -300);

    /// <summary>Middle kinds: clothes, and what else can be changed.</summary>
    static readonly int[] Clothes = [22, 23, 24], Others = [0, 21, 25, 12, 13, 14, 15];

    extension(MakeUpService service)
    {
        /// <summary>The open room.</summary>
        public MakeUpBase? MakeupBase => Sole<MakeUpBase>.Instance;

        /// <summary>Opens the room with a character in it.</summary>
        /// <param name="idle">What the character does.</param>
        /// <param name="characterImage">The camera shows all of the character.</param>
        public void LoadMakeUpBaseObjForCharacterId(int id, string? idle, bool characterImage)
        {
            if (Open(service) is not { } room) return;
            room.InitCharacter(id);
            if (characterImage) room.PlayerClothingWithAnimationForCameraId(0);
            if (!string.IsNullOrEmpty(idle)) room.PlayerAnimation(idle, 0);
        }

        /// <summary>Opens the room for a character that isn't shown in it.</summary>
        public void InitMakeUpBase(int id) => Open(service)?.InitCharacterData(id);

        public void OutMakeUp() => service.MakeupBase?.Object.DestroyNow();

        /// <summary>Lets the player dress somebody who walks in the world: the scripts open the room, which then takes the place of both.</summary>
        public void OpenFreeMakeup(int curNpcId, NewWorldCameraController? camera, string look_prefab_name)
        {
            LuaService.Instance.FireEvent("OnOpenMakeUpFreeSystem", new LuaTable
            {
                ["id"] = curNpcId,
                ["midTypes"] = MakeUpService.GetClothingMidTypeIcon(Clothes),
                ["others"] = MakeUpService.GetClothingMidTypeIcon(Others),
            });
            if (service.MakeupBase is not { } room) return;
            camera?.Object.ActiveSelf = false;
            if (AgentService.Instance.GetAgent(look_prefab_name) is not { } agent)
            {
                VXDebug.LogError("Agent is null:" + look_prefab_name);
                return;
            }
            agent.SetDirection(-System.Numerics.Vector3.UnitZ);   // places are made to be seen from the south
            room.SetTransform(agent.Transform);
            if (camera is not null) LookAs(camera, room);   // after the room, which takes its own camera along
            NPCHolders.NPCRootState(false);
            ReportExport.Report("OpenFreeMakeup", new Dictionary<string, string>());
        }

        /// <summary>The same with the player's character in the garden.</summary>
        public void CommSceneOpenFreeMakeup() =>
            service.OpenFreeMakeup(MakeUpService.GetMainNPCId(), WorldInputManager.Instance?.worldController, AgentService.Instance.MainAgentName);
    }

    static MakeUpBase? Open(MakeUpService service)
    {
        service.OutMakeUp();
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)?.Instantiate(objPath) is not { } made) return null;
        made.Transform.SetParent(service.Transform, keepWorld: false);
        made.Transform.LocalPosition = Aside;
        return made.Get<MakeUpBase>();
    }

    /// <summary>Shows the character from where the player has seen it, without furniture: what stands beside it would look like something to wear.</summary>
    static void LookAs(NewWorldCameraController camera, MakeUpBase room)
    {
        var furniture = 1 << LayerUtil.Furniture | 1 << LayerUtil.InRoomItem;
        room.SetCameraTrasform(camera.Transform);
        room.SetCullingMask(camera.WorldCamera.Mask & ~furniture);
    }
}
